namespace Client;

/// <summary>The controls in the settings: a page with the keys of all modes, and one with options for aiming and touch controls.</summary>
public sealed class ControlsPages : Component
{
    const string kSelectedStyle = "secondary", kNormalStyle = "tabs";
    const float kDropTime = 0.25f, kDropInterval = 0.05f, kDropHeight = 60;

    [Field] Button mKeysTab = null!, mAimTab = null!;
    [Field] Node mKeys = null!, mAim = null!;

    /// <summary>Panels with the keys of different modes, named like <see cref="MatchFamily.KeysPanel"/>. The one for the current mode has a rim.</summary>
    [Field] List<Node> mTrays = [];

    /// <summary>Letters of the keys for walking. The template has those of an English keyboard.</summary>
    [Field] List<Label> mWalk = [];

    protected override void OnCreated()
    {
        foreach (var letter in mWalk) letter.Text = Keys.Printed(letter.Text);
        mKeysTab.Tapped += () => Show(keys: true);
        mAimTab.Tapped += () => Show(keys: false);
    }

    protected override void OnEnabled() => Show(keys: !PlayedBy.Touch);

    void Show(bool keys)
    {
        mKeys.Active = keys;
        mAim.Active = !keys;
        mKeysTab.Style = keys ? kSelectedStyle : kNormalStyle;
        mAimTab.Style = keys ? kNormalStyle : kSelectedStyle;
        if (keys) DropKeyPanels();
    }

    /// <summary>Lets the panels with the keys drop into their places one after the other, and marks the one for the current mode.</summary>
    void DropKeyPanels()
    {
        var game = GameManager.GetInstance();
        bool isPlaying = game.SFS.IsConnectedToGameRoom() || game.IsPWTutorial;
        string? ownTray = isPlaying ? MatchFamilies.Current?.KeysPanel : null;
        for (int i = 0; i < mTrays.Count; i++)
        {
            var tray = mTrays[i];
            tray.Find("Rim")!.Active = tray.Name == ownTray;
            // A drop that is still running is finished first, so that the panel is back in its place.
            Tween.StopAll(tray, finish: true);
            float ownY = tray.Position.Y;
            tray.Position += new Vector2(0, kDropHeight);
            tray.MoveTo(x: null, ownY, kDropTime).With(Ease.OutBack).After(i * kDropInterval);
        }
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
    }
}
