// The lines of a scene, word by word.
#pragma once

#include <cctype>
#include <sstream>
#include <stdexcept>
#include <string>

// A line that makes no sense: the scene stops there.
struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Makes sense, but not here and now: `try` goes on.
struct Absent : Mistake {
    explicit Absent(const std::string& what) : Mistake("there is no such " + what + " here") {}
};

// The words of a line, taken one by one.
class Words {
public:
    explicit Words(const std::string& line) : rest(line) {}
    bool more() { return (rest >> std::ws).peek() != std::istringstream::traits_type::eof(); }
    bool number_follows() { return more() && std::isdigit(rest.peek()); }
    std::string word(const char* what) {
        std::string text;
        if (!(rest >> text)) throw Mistake(std::string("expected ") + what);
        return text;
    }
    std::string all(const char* what) {
        std::string text;
        if (!std::getline(rest >> std::ws, text)) throw Mistake(std::string("expected ") + what);
        return text.substr(0, text.find_last_not_of(' ') + 1);
    }
    double number(const char* what) {
        const std::string text = word(what);
        size_t used = 0;
        double value = 0;
        try {
            value = std::stod(text, &used);
        } catch (const std::exception&) {
        }
        if (used != text.size()) throw Mistake("expected " + std::string(what) + ", found " + text);
        return value;
    }

private:
    std::istringstream rest;
};
