// How the picture of the world is made up: layers, outlines, grading, the meshes of the ground and the
// surfaces that the passes work on.
#pragma once

#include <array>
#include <vector>

#include "engine/mesh.h"
#include "engine/surface.h"
#include "world/road_tiles.h"

struct Look {
    double time = 0;                // clock of all wobbling and turning, at game speed
    std::array<double, 20> sinn{};  // waves of it, from slow to fast

    // Opacity of the layers that fade when the camera is far away.
    double decorA = 1, decalA = 1, fenceA = 1, treeA = 1, buildA = 1;

    double outlR = 0, outlG = 0, outlB = 0, outlA = 1;  // outline of people and things
    double outlM = 1.3;                                 // and its width
    double shdrotx = 0, shdroty = 0;                    // where shadows fall
    double lightZ = -0.98;                              // height of the light over the ground's relief

    // The finished picture: glow, streaks of light, grain.
    double thres = 0.45, radius = 0.001, radiusadd = 0, amount = 2;
    double vlightLength = 0.2, vlightIntensity = 0.2;
    double glitterStr = 4, amplitude = 0.03;

    // The ground. Empty until the world is made.
    Mesh vbuff;                         // floor
    Mesh vbuffstreet;                   // paved roads, which hide what is under them
    Mesh vbuffroad;                     // all other roads, and where these two meet
    Mesh vbuffover;                     // marks over the floor
    std::vector<RoadPiece> roadPieces;  // what the grid's roads look like, in their order
    // Grass that grows over the edge of a pavement or a yard: a part of its picture, drawn on four corners.
    struct Verge {
        Vec2 part[4], corners[4];
        Color colours[4];
        double frame = 0;
        SpriteId sprite;
    };
    std::vector<Verge> verges;
    std::vector<Vertex> overSlots;  // marks that the next picture shows above people: draw_grid_base

    // Made by the renderer when it first needs them, each as large as the view times its factor.
    Surface lsurf, lwaysurf, wsurf, msurf, dsurf, csurf, tsurf, skysurf, smokesurf;
    double lsurfm = 0.1, msurfm = 1, dsurfm = 0.07, csurfm = 1, tsurfm = 1, skysurfm = 0.125, wsurfm = 0.5,
           smokesurfm = 0.5;
    double elightMSzM = 1, elightCSzM = 1, elightTSzM = 2;  // width of the lit edges on msurf, csurf, tsurf

    void fade_far_layers(double zoom, double gs);
    void advance(double gs);  // the clock and its waves
};

Look& look();
