namespace Client;

/// <summary>The controls in the settings: a page with the keys of every mode, and one that changes how aiming and touching work.</summary>
public sealed class ControlsPages : Component
{
    const string kChosen = "secondary", kOther = "tabs";
    const float kDrops = 0.25f, kAfter = 0.05f, kFrom = 60;

    [Field] Button mKeysTab = null!, mAimTab = null!;
    [Field] Node mKeys = null!, mAim = null!;

    /// <summary>Named after what <see cref="MatchFamily.KeysOnPage"/> answers, each with a rim.</summary>
    [Field] List<Node> mTrays = [];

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
        (mKeys.Active, mAim.Active) = (keys, !keys);
        (mKeysTab.Style, mAimTab.Style) = (keys ? kChosen : kOther, keys ? kOther : kChosen);
        if (!keys) return;
        string mine = GameManager.GetInstance() is { } game && (game.SFS.IsConnectedToGameRoom() || game.IsPWTutorial) ? MatchFamilies.Current?.KeysOnPage
            ?? "" : "";
        for (int i = 0; i < mTrays.Count; i++)
        {
            var tray = mTrays[i];
            tray.Find("Rim")!.Active = tray.Name == mine;
            Tween.StopAll(tray, finish: true);
            float y = tray.Position.Y;
            tray.Position += new Vector2(0, kFrom);
            tray.MoveTo(null, y, kDrops).With(Ease.OutBack).After(i * kAfter);
        }
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
    }
}
