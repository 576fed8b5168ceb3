using Maps;

namespace Client;

/// <summary>Identifies a spawn point for power-ups by the ids that the room uses.</summary>
public sealed class PWPowerUpIdentifier : Component
{
    /// <summary>Id of the spawner that the room has at this spawn point.</summary>
    public string PowerUpId { get; set; } = "1";

    /// <summary>Name of the spawn point on the map; empty if it has none.</summary>
    public string PowerUpNode { get; set; } = "1";

    /// <summary>Creates a node below a spawner for each spawn point of its map.</summary>
    public static List<Node> MakePlaces(Node spawner, Template place)
    {
        List<Node> nodes = [];
        foreach (MapPowerup spot in spawner.GetAbove<MapView>()?.Layout?.Powerups ?? [])
        {
            var node = place.Make(spawner);
            node.Position = spot.At;
            node.Get<PWPowerUpIdentifier>()!.PowerUpNode = spot.Node ?? "";
            nodes.Add(node);
        }
        return nodes;
    }

    /// <summary>Index of the spawn point with that name, or -1.</summary>
    public static int IndexOfNode(List<Node> places, string node) => places.FindIndex(place => place.Get<PWPowerUpIdentifier>()?.PowerUpNode == node);

    /// <summary>Index of a spawn point without a name, whose id is its number, starting at 1. Returns -1 if the id is no number.</summary>
    public static int IndexOfNumber(string spawnId) => int.TryParse(spawnId, out int number) ? number - 1 : -1;
}
