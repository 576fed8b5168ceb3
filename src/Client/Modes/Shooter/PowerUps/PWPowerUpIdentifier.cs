using Maps;

namespace Client;

/// <summary>Names a place for gifts as the room calls it.</summary>
public sealed class PWPowerUpIdentifier : Component
{
    public string PowerUpId { get; set; } = "1";
    public string PowerUpNode { get; set; } = "1";

    /// <summary>One node below a spawner for each place of its map.</summary>
    public static List<Node> MakePlaces(Node spawner, Template place) =>
    [
        .. (spawner.GetAbove<MapView>()?.Layout?.Powerups ?? []).Select((MapPowerup spot) =>
        {
            var node = place.Make(spawner);
            (node.Position, node.Get<PWPowerUpIdentifier>()!.PowerUpNode) = (spot.At, spot.Node ?? "");
            return node;
        }),
    ];

    /// <summary>The place of a spawner: the one that its tag names, else the one of its number; -1: none.</summary>
    public static int IndexOf(Protocol.Rooms.Actor spawner, List<Node> places) => spawner.GetTagData() is { tagId.Length: > 0 } tag
        ? places.FindIndex(place => place.Get<PWPowerUpIdentifier>()?.PowerUpNode == tag.tagId)
        : int.TryParse(spawner.Id, out int number) && number <= places.Count ? number - 1 : -1;
}
