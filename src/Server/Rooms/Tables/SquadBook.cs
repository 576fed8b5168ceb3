using Server.Rooms.Shooter;

namespace Server.Rooms;

/// <summary>Names and colours of the squads.</summary>
public sealed class SquadBook(GameContent content)
{
    readonly List<Row> mRows = GameContent.As<List<Row>>(content.Rules.Find("squads").GetProperty("squads"), "squads");

    readonly Dictionary<string, string> mColourNames = GameContent.As<Dictionary<string, string>>(content.Rules.Find("squads").GetProperty("party"), "squads");

    /// <summary>What the colour of a squad is called.</summary>
    public string ColourNameOf(string id) => mColourNames.GetValueOrDefault(id, "");

    /// <summary>A squad with an id of its own keeps its animal; the others take the next free one.</summary>
    public SquadPlan Plan(string id, List<Occupant> members, int order = 0)
    {
        Row row = mRows.Find(r => r.Id == id) ?? mRows[order % mRows.Count];
        return new SquadPlan(id, row.Animal, row.Colour, members);
    }

    sealed record Row(string Id, string Animal, string Colour);
}
