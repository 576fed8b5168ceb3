namespace Server;

/// <summary>A bot. `N` is the number in its own id; `Hero`, `Hat` and `Pet` are those in the ids of its items, such as 7 in "IGS-7".</summary>
public sealed record Person(int N, string Name, string Country, int Trophies, int Level,
    int Games, int Wins, int Kills, int Deaths, int Hero, int HeroLevel, int Colour, int Hat, int Pet);
