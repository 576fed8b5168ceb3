namespace Client;

/// <summary>Shows a power-up or a loot box on the maps while the component is enabled.</summary>
public sealed class MinimapSign : Component
{
    [Field] Template mSign = null!;
    /// <summary>Called with each icon that was put on a map.</summary>
    [Field] Action<Node>? Marked;
    List<Node> mShown = [];

    /// <summary>True if the mode shows power-ups and loot boxes on the maps.</summary>
    public static bool AreWanted => GameManager.GetInstance() is { SessionData.GameModeSettingConfig.IsPowerupVisibleInMinimap: true };

    protected override void OnEnabled() => Schedule(Show, after: 0.1f);

    protected override void OnDisabled()
    {
        Unschedule(Show);
        foreach (var mark in mShown)
            if (mark.IsAlive()) mark.Destroy();
        mShown = [];
    }

    /// <summary>Puts the icons on the maps. Tries again later if there are no maps yet.</summary>
    void Show()
    {
        mShown = MinimapCameraFollow.AddMark(mSign, Node.WorldPosition);
        if (mShown.Count == 0) Schedule(Show, after: 2);
        foreach (var mark in mShown) Marked?.Invoke(mark);
    }
}
