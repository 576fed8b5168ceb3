namespace Client;

/// <summary>Lets a scene be started by itself: first signs the player in as usual, then returns to the scene.</summary>
public sealed class SignsInFirst : Component
{
    const string kBoot = "Scene_Boot";

    /// <summary>Content of the scene, which is inactive until the player has signed in.</summary>
    [Field] Node mScene = null!;

    /// <summary>True if the content stays visible over all other scenes.</summary>
    [Field] bool mLasts;

    protected override void OnFirstFrame()
    {
        if (VLSDKManager.IsPlayerLoggedIn && UIManager.Instance.IsAlive())
        {
            mScene.Active = true;
            return;
        }
        // As soon as the home screen is open, the guide shows the content over it, or loads this scene again.
        var guide = new Node(nameof(SceneGuide)) { Lasts = true }.Add<SceneGuide>();
        if (mLasts)
        {
            guide.Guest = mScene;
            mScene.SetParent(parent: null);
            mScene.Lasts = true;
        }
        else guide.Scene = Scenes.Active;
        Scenes.Load(kBoot);
    }
}
