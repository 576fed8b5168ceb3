/*
 * Copies the positions of the map's power-up places into a new list, which is empty while there is
 * no map.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Lists the spawn points of power-ups.</summary>
public sealed class NodeSetPowerupPointRefrences : TreeTask
{
    public SharedVector2List powerupPointPositionList = new();

    public override void OnStart() => powerupPointPositionList.Value = [.. (BotSenses.Map?.Powerups ?? []).Select(place => place.At)];
}
