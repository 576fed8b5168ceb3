using Maps;

namespace Client;

/// <summary>The ground of a floor over the lava: tells who steps onto it, and who leaves it.</summary>
public sealed class FLCollision : Component
{
    readonly HashSet<DPGPlayerController> mStanding = [], mSeen = [];
    Action<bool, DPGPlayerController>? CollisionCallback;
    MapFloor? mFloor;

    public void Initialize(Action<bool, DPGPlayerController> callback, MapFloor floor) => (CollisionCallback, mFloor) = (callback, floor);

    protected override void OnStep()
    {
        if (mFloor is null) return;
        mSeen.Clear();
        foreach (var player in GameManager.GetInstance().GameObjectData.DPGPlayersDict.Values)
            if (player is DPGPlayerController figure) mSeen.Add(figure);
        foreach (var figure in mStanding) mSeen.Add(figure);
        foreach (var figure in mSeen)
        {
            bool isOn = figure.IsAlive() && mFloor.Shape.Contains(figure.Node.WorldPosition);
            if (isOn ? mStanding.Add(figure) : mStanding.Remove(figure)) CollisionCallback?.Invoke(isOn, figure);
        }
    }
}
