namespace Client;

/// <summary>Waits until the home screen is open, then shows the requested scene or node.</summary>
public sealed class SceneGuide : Component
{
    public string Scene { get; set; } = "";

    /// <summary>Node that is shown over the running game; null if there is none.</summary>
    public Node? Guest { get; set; }

    protected override void OnEnabled() => Scenes.Loaded += SkipTutorial;
    protected override void OnDisabled() => Scenes.Loaded -= SkipTutorial;

    protected override void OnFrame()
    {
        bool isHomeReady = UIManager.Instance.IsAlive() && !UIManager.Instance.IsBusy && UIManager.Instance.IsOpen(ScreenId.HomeScreenId);
        if (!isHomeReady) return;
        Guest?.Active = true;
        if (Scene.Length > 0) QZUIManager.Instance.LoadScene(Scene, popUpId: null);
        Node.Destroy();
    }

    /// <summary>Skips the tutorial, which a developer who tests a scene doesn't need.</summary>
    static void SkipTutorial(string scene) => GameManager.GetInstance().ProfileManager.IsFirstTimeTutorialShowed = true;
}
