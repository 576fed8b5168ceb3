namespace Client;

/// <summary>Shows a gift or a box on the small map while it is enabled, in the modes that want that.</summary>
public sealed class MinimapSign : Component
{
    [Field] Template mSign = null!;
    Node? mShown;

    protected override void OnEnabled()
    {
        if (GameManager.GetInstance() is { IsTryHeroTutorial: true } or { SessionData.GameModeSettingConfig.IsPowerupVisibleInMinimap: true }) Schedule(Show, 0.1f);
    }

    protected override void OnDisabled()
    {
        Unschedule(Show);
        if (mShown.IsAlive()) mShown.Destroy();
    }

    /// <summary>The small map may be folded away or not drawn yet.</summary>
    void Show()
    {
        if ((mShown = Scenes.Find<MatchMap>()?.Mark(mSign, Node.WorldPosition)) is null) Schedule(Show, 2);
    }
}
