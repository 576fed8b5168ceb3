namespace Server;

/// <summary>A bot. Hat, pet and hero are the numbers of items.</summary>
public sealed record Person(int N, string Name, string Country, int Trophies, int Level,
    int Games, int Wins, int Kills, int Deaths, int Hero, int HeroLevel, int Colour, int Hat, int Pet);
