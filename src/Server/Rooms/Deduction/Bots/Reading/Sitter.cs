namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Somebody of whom the table may speak, by his name or by that of the hero as whom he plays.</summary>
public sealed class Sitter(string name, string hero)
{
    public string Name { get; } = name;
    public string Hero { get; } = hero;
    public bool IsDead { get; set; }

    public override string ToString() => Name;
}
