// What years of use leave on streets: covers and drains, cracks, patches, oil, marks of tyres, leaves. And
// what people make of the ground round their houses: parks, beds, green strips. All of it lies flat.
#pragma once

// Once the roads are known. Never so much that things to find get lost among it.
void lay_street_marks();
