using Maps;

namespace Client;

/// <summary>One of the floors around the devil, and the players on it.</summary>
public sealed class FLFloor
{
    readonly FLDevilScript mDevil;
    readonly HashSet<DPGPlayerController> PlayersOnFloor = [], PlayerDisabled = [];

    public FLFloor(MapFloor floor, FLDevilScript devil, FLCollision myCollision)
    {
        FloorID = floor.Id;
        mDevil = devil;
        myCollision.Initialize(OnTheFloor, floor);
    }

    public int FloorID { get; }

    void OnTheFloor(bool isEntering, DPGPlayerController player)
    {
        if (isEntering) PlayersOnFloor.Add(player);
        else PlayersOnFloor.Remove(player);
    }

    /// <summary>
    /// Shows how lightning hits the players on the floor, or makes the devil angry if it hits nobody. Used only by <see cref="LightningTest"/>: in a match, the
    /// room decides who is hit.
    /// </summary>
    /// <param name="callback">Receives whether the local player was hit.</param>
    public void FloorSelectedWithShockAnim(Action<bool>? callback)
    {
        var hit = PlayersOnFloor.Where(figure => !figure.IsOut && !PlayerDisabled.Contains(figure)).ToList();
        if (hit.Count == 0) mDevil.UpdatePlayerState(DevilState.Angry);
        foreach (var figure in hit)
        {
            PlayerDisabled.Add(figure);
            figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockFloor, force: true);
        }
        callback?.Invoke(hit.Any(figure => figure.mainPlayer));
    }

    /// <summary>Allows players who were hit to be hit again.</summary>
    public void EnablePlayersOnFloorWithIdleAnim() => PlayerDisabled.Clear();
}
