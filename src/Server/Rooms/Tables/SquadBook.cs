using Server.Rooms.Shooter;

namespace Server.Rooms;

/// <summary>The animals and colours of squads.</summary>
public sealed class SquadBook(GameContent content)
{
    readonly List<Row> mRows = GameContent.As<List<Row>>(content.Rules.Find("squads").GetProperty("squads"), "squads");

    readonly Dictionary<string, string> mColourNames = GameContent.As<Dictionary<string, string>>(content.Rules.Find("squads").GetProperty("party"), "squads");

    /// <summary>Name of a squad's colour in Pool Party, such as "Purple".</summary>
    public string ColourNameOf(string id) => mColourNames.GetValueOrDefault(id, "");

    /// <summary>
    /// Gives a squad its animal and colour. They come from the table's row for the squad's id or, if there is none, from the row with the index
    /// <paramref name="order"/>.
    /// </summary>
    public SquadPlan Plan(string id, List<Occupant> members, int order = 0)
    {
        Row row = mRows.Find(r => r.Id == id) ?? mRows[order % mRows.Count];
        return new SquadPlan(id, row.Animal, row.Colour, members);
    }

    sealed record Row(string Id, string Animal, string Colour);
}
