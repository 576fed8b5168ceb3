namespace Client;

/// <summary>A large round button of the match. It is awake while it can be used, and reacts to fingers, mouse and a key.</summary>
public sealed class ActionButton : Component
{
    [Field] Skeleton mFace = null!;
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    string mClip = "";

    /// <summary>The clip that is played again after a press.</summary>
    string releaseKey = "";
    bool mIsPressing;

    public Action? Tapped { get; set; }
    public bool IsAwake { get; private set; }

    protected override void OnEnabled() => mButton.Tapped += Tap;

    protected override void OnDisabled() => mButton.Tapped -= Tap;

    protected override void OnFrame()
    {
        if (mKey.Length == 0 || !mButton.Interactable) return;
        // While a screen is open above the match, the key belongs to the screen.
        if (GameKeys.WentDown(mKey) && UIManager.Instance.GetTopScreen() is null) mButton.Tap();
    }

    /// <summary>
    /// Shows whether the button can be used, and plays a clip in a loop, unless it is already playing. If the animation of a press is running, the clip begins
    /// after it.
    /// </summary>
    public void Show(string clip, bool isAwake)
    {
        IsAwake = isAwake;
        mFace.Alpha = isAwake ? 1 : 0.75f;
        releaseKey = clip;
        if (mIsPressing || clip == mClip) return;
        mClip = clip;
        mFace.Play(track: 0, clip, loop: true);
    }

    /// <summary>Plays a clip once, and then the usual clip again.</summary>
    public void Press(string clip)
    {
        mIsPressing = true;
        mClip = clip;
        mFace.Play(track: 0, clip, loop: false).Completed += () =>
        {
            mIsPressing = false;
            Show(releaseKey, IsAwake);
        };
    }

    void Tap() => Safely.Call(Tapped);
}
