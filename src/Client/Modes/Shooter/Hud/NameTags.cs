namespace Client;

/// <summary>
/// Hides names that would overlap others. The local player's name comes first, then those of the nearest enemies, then those of the nearest
/// allies. Names behind a message are hidden as well.
/// </summary>
public sealed class NameTags : Component
{
    const float kInterval = 0.2f, kFadeTime = 0.15f;

    /// <summary>Added to the distance of allies, so that their names come after those of all enemies. Larger than any distance on the screen.</summary>
    const float kAllyOrder = 100;

    readonly List<(PWInputController Who, float Order)> mTags = [];
    readonly List<Box> mTaken = [];
    double mNext;

    protected override void OnFrame()
    {
        if (Clock.Now < mNext) return;
        mNext = Clock.Now + kInterval;
        mTags.Clear();
        mTaken.Clear();
        Reserve(PWConsoleMessageScript.Instance?.Banner);
        Reserve(BannerPopUp.Banner);
        var here = Camera.Main?.Node.WorldPosition ?? Vector2.Zero;
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
        {
            if (figure is not PWPlayerController { InputController: { } who } player || !player.IsAlive()) continue;
            if (who.PlayerNameBar.IsActive && !who.IsNameHidden) mTags.Add((who, OrderOf(who, here)));
        }
        mTags.Sort((a, b) => a.Order.CompareTo(b.Order));
        foreach (var (who, _) in mTags) ShowOrHide(who.PlayerName);
    }

    /// <summary>Of two overlapping names, the one with the lower value stays visible.</summary>
    static float OrderOf(PWInputController who, Vector2 here)
    {
        if (who.mainPlayer) return -1; // less than any distance
        float distance = Vector2.Distance(who.Node.WorldPosition, here);
        return who.Player.IsOnMySide() ? distance + kAllyOrder : distance;
    }

    void Reserve(Box? banner)
    {
        if (banner is { } box && Camera.Main is { } camera) mTaken.Add(camera.BoxInWorld(box));
    }

    /// <summary>Shows a name if nothing has taken its space yet, and takes that space. Otherwise hides the name.</summary>
    void ShowOrHide(Label name)
    {
        var box = name.Bounds;
        bool isFree = IsFree(box);
        if (isFree) mTaken.Add(box);
        float alpha = isFree ? 1 : 0;
        if (name.Alpha != alpha) name.FadeTo(alpha, kFadeTime);
    }

    bool IsFree(Box box)
    {
        foreach (var taken in mTaken)
            if (box.Overlaps(taken)) return false;
        return true;
    }
}
