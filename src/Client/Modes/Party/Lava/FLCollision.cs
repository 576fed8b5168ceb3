using Maps;

namespace Client;

/// <summary>Detects players on a floor, and reports when one steps onto it or leaves it.</summary>
public sealed class FLCollision : Component
{
    readonly HashSet<DPGPlayerController> mOnFloor = [], mToCheck = [];
    Action<bool, DPGPlayerController>? CollisionCallback;
    MapFloor? mFloor;

    public void Initialize(Action<bool, DPGPlayerController> callback, MapFloor floor)
    {
        CollisionCallback = callback;
        mFloor = floor;
    }

    protected override void OnStep()
    {
        if (mFloor is null) return;
        mToCheck.Clear();
        foreach (var player in GameManager.GetInstance().GameObjectData.DPGPlayersDict.Values)
            if (player is DPGPlayerController figure) mToCheck.Add(figure);
        // Figures that have left the match must leave the floor, too.
        foreach (var figure in mOnFloor) mToCheck.Add(figure);
        foreach (var figure in mToCheck)
        {
            bool isOn = figure.IsAlive() && mFloor.Shape.Contains(figure.Node.WorldPosition);
            bool hasChanged = isOn ? mOnFloor.Add(figure) : mOnFloor.Remove(figure);
            if (hasChanged) CollisionCallback?.Invoke(isOn, figure);
        }
    }
}
