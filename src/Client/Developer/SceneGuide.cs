namespace Client;

/// <summary>Waits behind the boot picture until the player is at home, and then shows what was asked for.</summary>
public sealed class SceneGuide : Component
{
    public string Scene { get; set; } = "";

    /// <summary>Shown above the game, which goes on.</summary>
    public Node? Guest { get; set; }

    protected override void OnEnabled() => Scenes.Loaded += SkipLesson;
    protected override void OnDisabled() => Scenes.Loaded -= SkipLesson;

    protected override void OnFrame()
    {
        if (!UIManager.Instance.IsAlive() || UIManager.Instance.IsBusy || !UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) return;
        Guest?.Active = true;
        if (Scene.Length > 0) QZUIManager.Instance.LoadScene(Scene, null);
        Node.Destroy();
    }

    /// <summary>Who tries out a scene has not come to learn to play.</summary>
    static void SkipLesson(string scene) => GameManager.GetInstance().ProfileManager.IsFirstTimeTutorialShowed = true;
}
