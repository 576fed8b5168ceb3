using Client;

namespace QZ_MiniTasks;

/// <summary>A key that is made while the game opens: it shows its sign, dips when pressed and may carry the hint.</summary>
public sealed class PadKey : Component
{
    const float kDips = 0.05f, kDipped = 0.9f;

    [Field] Touch mBtn = null!;
    [Field] Label mKeyText = null!;
    [Field] Graphic mLit = null!;
    [Field] HintRing mHint = null!;
    [Field] Sound mButtonTapClip = null!;
    [Field] Color mDefaultColor, mSelectedColor;

    Action<string>? mClicked;

    public HintRing Hint => mHint;
    public string Value { get; private set; } = "";

    public void InitializeBtn(string value, Action<string> clicked)
    {
        Value = mKeyText.Text = value;
        mClicked = clicked;
        mLit.Color = mDefaultColor;
        mBtn.Tapped += Press;
    }

    protected override void OnFrame()
    {
        if (GameKeys.WasTyped(Value) && Node.GetAbove<FadeGroup>() is not { Touchable: false }) Press();
    }

    void Press()
    {
        Dip(mBtn.Node, mButtonTapClip);
        mLit.Color = mSelectedColor;
        mLit.TintTo(mDefaultColor, 2 * kDips);
        mClicked?.Invoke(Value);
    }

    /// <summary>How any key of a mini-game answers a tap.</summary>
    public static void Dip(Node key, Sound clip)
    {
        QZ_SoundManager.Instance.PlayAudioClip(clip);
        Tween.StopAll(key);
        key.Scale = Vector2.One;
        key.ScaleTo(kDipped, kDipped, kDips).Loop(2, LoopKind.Back);
    }
}
