namespace Client;

/// <summary>
/// Determines the part of a battle royale map to which a spawn point belongs. The areas cover all spawn points, so the defaults are never needed.
/// </summary>
static class LandingPlaces
{
    public static SpawnLocationBR OfPlayer(Vector2 at) => at switch
    {
        { X: >= -115 and <= 130, Y: >= 85 } => SpawnLocationBR.Metro,
        { X: >= 130, Y: >= 0 } => SpawnLocationBR.TrainStation,
        { X: >= -80, Y: >= 15 and <= 80 } => SpawnLocationBR.BusStop,
        { X: >= -117 and <= 130, Y: <= -5 } => SpawnLocationBR.SeaLink,
        _ => SpawnLocationBR.BusStop,
    };

    public static SpawnLocationSquadBR OfSquad(Vector2 at) => at switch
    {
        { X: >= 100 and <= 113, Y: >= 14 and <= 21 or >= -88 and <= -80 } => SpawnLocationSquadBR.IndiaGate,
        { X: >= -115 and <= -95, Y: >= 90 and <= 100 } or { X: >= -23 and <= -8, Y: >= 95 and <= 105 } => SpawnLocationSquadBR.ConnaughtPlace,
        { X: >= 53 and <= 76, Y: >= 85 and <= 95 } => SpawnLocationSquadBR.RedFort,
        { X: >= -135 and <= -115, Y: >= -16 and <= 0 } => SpawnLocationSquadBR.PresidentialHouse,
        _ => SpawnLocationSquadBR.IndiaGate,
    };
}
