using Maps;

namespace Client;

/// <summary>One of the floors round the devil, and who stands on it.</summary>
public sealed class FLFloor
{
    readonly FLDevilScript mDevil;
    readonly HashSet<DPGPlayerController> PlayersOnFloor = [], PlayerDisabled = [];

    public FLFloor(MapFloor floor, FLDevilScript devil, FLCollision myCollision)
    {
        (FloorID, mDevil) = (floor.Id, devil);
        myCollision.Initialize(OnTheFloor, floor);
    }

    public int FloorID { get; }

    void OnTheFloor(bool isEntering, DPGPlayerController player)
    {
        if (isEntering) PlayersOnFloor.Add(player);
        else PlayersOnFloor.Remove(player);
    }

    /// <summary>Lightning strikes here, and the devil is cross if it hits nobody. Tells whether it has hit me.</summary>
    public void FloorSelectedWithShockAnim(Action<bool>? callback)
    {
        var hit = PlayersOnFloor.Where(figure => !figure.IsOut && !PlayerDisabled.Contains(figure)).ToList();
        if (hit.Count == 0) mDevil.UpdatePlayerState(DevilState.Angry);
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
