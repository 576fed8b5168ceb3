namespace Server;

/// <summary>
/// Checks how a player has furnished their lobby room: they must own the items, and each must fit its slot and find a place in the room.
/// </summary>
public sealed class LobbyRooms
{
    const string kSlot = "slot_lb_";

    /// <summary>Index of the item code among the fields of a map cell. Only items with this code fit into the cell.</summary>
    const int kCodeColumn = 4;

    readonly Dictionary<string, string> _codes;
    readonly Dictionary<string, int> _places;

    public LobbyRooms(GameContent content)
    {
        _codes = GameContent.As<List<Prop>>(content.Config("jsons/zor_lobby").GetProperty("zor_lobby"), "zor_lobby")
            .ToDictionary(prop => prop.Id, prop => prop.Code);
        var map = File.ReadAllText(Path.Combine(content.Folder, "config/CustomMap/map_room1.txt"));
        // The layers of a map are separated by "&", and the cells of a layer by ";".
        var cells = map.Split('&', ';').Select(cell => cell.Split(':'));
        _places = cells.Where(cell => cell.Length > kCodeColumn).CountBy(cell => cell[kCodeColumn]).ToDictionary();
    }

    public bool Accepts(GameRecord game, Dictionary<string, object?> room)
    {
        if (!room.All(slot => slot.Value is string item && Fits(item, slot.Key) && game.Owns(item)))
            return false;
        // Slots such as "slot_lb_sofa_1" and "slot_lb_sofa_2" may not outnumber the places for sofas.
        return room.Keys.CountBy(CodeOf).All(group => group.Value <= _places.GetValueOrDefault(group.Key));
    }

    bool Fits(string item, string slot) =>
        slot.StartsWith(kSlot, StringComparison.Ordinal) && _codes.TryGetValue(item, out var code) && CodeOf(slot) == code;

    /// <summary>Code of the items that fit into a slot, taken from the slot's name: "sofa" in "slot_lb_sofa_1".</summary>
    static string CodeOf(string slot) => slot[kSlot.Length..].Split('_')[0];

    sealed record Prop(string Id, string Code);
}
