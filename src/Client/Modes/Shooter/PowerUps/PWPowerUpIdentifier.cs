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

    /// <summary>-1: no place has that name.</summary>
    public static int IndexOfNode(List<Node> places, string node) => places.FindIndex(place => place.Get<PWPowerUpIdentifier>()?.PowerUpNode == node);

    /// <summary>The room numbers the places without a name from 1 on; -1: this is none of them.</summary>
    public static int IndexOfNumber(string spawnId) => int.TryParse(spawnId, out int number) ? number - 1 : -1;
}
