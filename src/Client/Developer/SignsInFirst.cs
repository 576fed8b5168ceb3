namespace Client;

/// <summary>For a scene that somebody starts by itself: signs the player in by the usual way, then comes back to it.</summary>
public sealed class SignsInFirst : Component
{
    const string kBoot = "Scene_Boot";

    /// <summary>Waits, switched off, until it is known who plays.</summary>
    [Field] Node mScene = null!;

    /// <summary>It stays above whatever the player goes to.</summary>
    [Field] bool mLasts;

    protected override void OnFirstFrame()
    {
        if (VLSDKManager.IsPlayerLoggedIn && UIManager.Instance.IsAlive())
        {
            mScene.Active = true;
            return;
        }
        var guide = new Node(nameof(SceneGuide)) { Lasts = true }.Add<SceneGuide>();
        if (mLasts) guide.Guest = mScene;
        else guide.Scene = Scenes.Active;
        if (mLasts)
        {
            mScene.SetParent(null);
            mScene.Lasts = true;
        }
        Scenes.Load(kBoot);
    }
}
