using Maps;

namespace Client;

/// <summary>One of the floors round the devil, and who stands on it.</summary>
public sealed class FLFloor(MapFloor floor, FLDevilScript devil)
{
    readonly HashSet<DPGPlayerController> PlayerDisabled = [];

    public int FloorID => floor.Id;
    public IReadOnlyList<DPGPlayerController> PlayersOnFloor =>
        [.. PartyRoom.Figures.Where(figure => !figure.IsOut && !PlayerDisabled.Contains(figure) && floor.Shape.Contains(figure.Node.WorldPosition))];

    /// <summary>Lightning strikes here, and the devil is cross if it hits nobody. Tells whether it has hit me.</summary>
    public void FloorSelectedWithShockAnim(Action<bool>? callback)
    {
        var hit = PlayersOnFloor;
        if (hit.Count == 0) devil.UpdatePlayerState(DevilState.Angry);
        foreach (var figure in hit)
        {
            PlayerDisabled.Add(figure);
            figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockFloor, true);
        }
        callback?.Invoke(hit.Any(figure => figure.mainPlayer));
    }

    /// <summary>Who was hit counts again.</summary>
    public void EnablePlayersOnFloorWithIdleAnim() => PlayerDisabled.Clear();
}
