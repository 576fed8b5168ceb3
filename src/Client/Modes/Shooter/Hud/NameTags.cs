namespace Client;

/// <summary>
/// Where figures stand close together only the names that matter are shown: mine, then the nearest enemies', then the nearest friends'.
/// None looks out from behind a banner that speaks.
/// </summary>
public sealed class NameTags : Component
{
    const float kEvery = 0.2f, kFade = 0.15f;

    readonly List<(PWInputController Who, float Matters)> mTags = [];
    readonly List<Box> mTaken = [];
    double mNext;

    protected override void OnFrame()
    {
        if (Clock.Now < mNext) return;
        mNext = Clock.Now + kEvery;
        mTags.Clear();
        mTaken.Clear();
        Take(PWConsoleMessageScript.Instance?.Banner);
        Take(ShoutPopUp.Banner);
        var here = Camera.Main?.Node.WorldPosition ?? Vector2.Zero;
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
            if (figure is PWPlayerController { InputController: { } who } player && player.IsAlive() && who.PlayerNameBar.IsActive && !who.IsNameHidden)
                mTags.Add((who, who.mainPlayer ? -1 : Vector2.Distance(who.Node.WorldPosition, here) + (who.Player.IsOnMySide() ? 100 : 0)));
        mTags.Sort((a, b) => a.Matters.CompareTo(b.Matters));
        foreach (var (who, _) in mTags) Show(who.PlayerName);
    }

    void Take(Box? banner)
    {
        if (banner is { } box && Camera.Main is { } camera) mTaken.Add(camera.BoxInWorld(box));
    }

    void Show(Label name)
    {
        var box = name.Bounds;
        bool isFree = true;
        foreach (var taken in mTaken) isFree &= !box.Overlaps(taken);
        if (isFree) mTaken.Add(box);
        float alpha = isFree ? 1 : 0;
        if (name.Alpha != alpha) name.FadeTo(alpha, kFade);
    }
}
