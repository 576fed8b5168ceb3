namespace Client;

/// <summary>A big round button of the match: asleep, awake when it can be used, pressed by finger, mouse or key.</summary>
public sealed class ActionButton : Component
{
    [Field] Skeleton mFace = null!;
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    string mClip = "", releaseKey = "";
    bool mIsPressing;

    public Action? Tapped { get; set; }
    public bool IsAwake { get; private set; }

    protected override void OnEnabled() => mButton.Tapped += Tap;

    protected override void OnDisabled() => mButton.Tapped -= Tap;

    protected override void OnFrame()
    {
        // a question that lies over the match is answered first
        if (mKey.Length > 0 && mButton.Interactable && GameKeys.WentDown(mKey) && UIManager.Instance.GetTopScreen() is null) mButton.Tap();
    }

    /// <summary>The clip goes on as it is if it plays already.</summary>
    public void Show(string clip, bool isAwake)
    {
        IsAwake = isAwake;
        mFace.Alpha = isAwake ? 1 : 0.75f;
        releaseKey = clip;
        if (mIsPressing || clip == mClip) return;
        mClip = clip;
        mFace.Play(0, clip, true);
    }

    public void Press(string pressKey)
    {
        mIsPressing = true;
        mClip = pressKey;
        mFace.Play(0, pressKey, false).Completed += () =>
        {
            mIsPressing = false;
            Show(releaseKey, IsAwake);
        };
    }

    void Tap() => Safely.Call(Tapped);
}
