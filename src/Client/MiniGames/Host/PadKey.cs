using Client;

namespace QZ_MiniTasks;

/// <summary>A key of a keypad. It shows its character, and a ring as a hint to press it.</summary>
public sealed class PadKey : Component
{
    const float kPressTime = 0.05f, kPressedScale = 0.9f;

    [Field] Touch mBtn = null!;
    [Field] Label mKeyText = null!;
    [Field] Graphic mLit = null!;
    [Field] HintRing mHint = null!;
    [Field] Sound mButtonTapClip = null!;
    [Field] Color mDefaultColor, mSelectedColor;

    Action<string>? mClicked;

    public HintRing Hint => mHint;
    public string Value { get; private set; } = "";

    bool IsKeypadDisabled => Node.GetAbove<FadeGroup>() is { Touchable: false };

    public void InitializeBtn(string value, Action<string> clicked)
    {
        Value = value;
        mKeyText.Text = value;
        mClicked = clicked;
        mLit.Color = mDefaultColor;
        mBtn.Tapped += Press;
    }

    protected override void OnFrame()
    {
        if (GameKeys.WasTyped(Value) && !IsKeypadDisabled) Press();
    }

    void Press()
    {
        Dip(mBtn.Node, mButtonTapClip);
        mLit.Color = mSelectedColor;
        mLit.TintTo(mDefaultColor, 2 * kPressTime);
        mClicked?.Invoke(Value);
    }

    /// <summary>Plays the sound and the animation of a key that is pressed.</summary>
    public static void Dip(Node key, Sound clip)
    {
        QZ_SoundManager.Instance.PlayAudioClip(clip);
        Tween.StopAll(key);
        key.Scale = Vector2.One;
        key.ScaleTo(kPressedScale, kPressedScale, kPressTime).Loop(times: 2, LoopKind.Back);
    }
}
