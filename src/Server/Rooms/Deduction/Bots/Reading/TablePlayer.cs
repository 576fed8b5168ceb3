namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>A player of the match, dead or alive, whom others may mention at a meeting by name or by hero.</summary>
public sealed class TablePlayer(string name, string hero)
{
    public string Name { get; } = name;
    public string Hero { get; } = hero;
    public bool IsDead { get; set; }

    public override string ToString() => Name;
}
