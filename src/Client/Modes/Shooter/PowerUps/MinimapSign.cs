namespace Client;

/// <summary>Shows a gift or a box on the small map while it is enabled.</summary>
public sealed class MinimapSign : Component
{
    [Field] Template mSign = null!;
    /// <summary>The sign has been put on the small map.</summary>
    [Field] Action<Node>? Marked;
    Node? mShown;

    /// <summary>Not every mode gives away where they are.</summary>
    public static bool AreWanted => GameManager.GetInstance() is { SessionData.GameModeSettingConfig.IsPowerupVisibleInMinimap: true };

    protected override void OnEnabled() => Schedule(Show, 0.1f);

    protected override void OnDisabled()
    {
        Unschedule(Show);
        if (mShown.IsAlive()) mShown.Destroy();
    }

    /// <summary>The small map may be folded away or not drawn yet.</summary>
    void Show()
    {
        if ((mShown = Scenes.Find<MinimapCameraFollow>()?.Mark(mSign, Node.WorldPosition)) is null) Schedule(Show, 2);
        else Marked?.Invoke(mShown);
    }
}
