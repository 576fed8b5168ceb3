namespace Client;

/// <summary>Shows a gift or a box on the maps while it is enabled.</summary>
public sealed class MinimapSign : Component
{
    [Field] Template mSign = null!;
    /// <summary>The sign has been put on one of them.</summary>
    [Field] Action<Node>? Marked;
    List<Node> mShown = [];

    /// <summary>Not every mode gives away where they are.</summary>
    public static bool AreWanted => GameManager.GetInstance() is { SessionData.GameModeSettingConfig.IsPowerupVisibleInMinimap: true };

    protected override void OnEnabled() => Schedule(Show, 0.1f);

    protected override void OnDisabled()
    {
        Unschedule(Show);
        foreach (var mark in mShown)
            if (mark.IsAlive()) mark.Destroy();
        mShown = [];
    }

    /// <summary>The maps may not be there yet.</summary>
    void Show()
    {
        mShown = MinimapCameraFollow.Mark(mSign, Node.WorldPosition);
        if (mShown.Count == 0) Schedule(Show, 2);
        foreach (var mark in mShown) Marked?.Invoke(mark);
    }
}
