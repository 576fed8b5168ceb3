namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Somebody of whom players may speak at a meeting, by name or by the name of their hero.</summary>
public sealed class TablePlayer(string name, string hero)
{
    public string Name { get; } = name;
    public string Hero { get; } = hero;
    public bool IsDead { get; set; }

    public override string ToString() => Name;
}
