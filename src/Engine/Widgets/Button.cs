using System.Numerics;

namespace Engine;

/// <summary>A panel that can be tapped, with a text and an icon.</summary>
public class Button : Panel
{
    const float kPressTime = 0.05f;
    const float kSquash = 0.04f;
    // Text sizes as shares of the button's height; for kOwnMinTextShare, of the style's text size.
    const float kTextShare = 0.37f, kMainTextShare = 0.53f, kMainMinTextShare = 0.3f, kOwnMinTextShare = 0.55f;
    const float kCaptionShare = 0.26f, kMaxCaptionedTextShare = 0.46f;
    const float kCornerIconX = 52, kCornerIconY = 6, kCornerIconAngle = 5, kCornerTextX = 122, kCornerTextShare = 0.34f;
    // Shares of the button's height: the caption's lower edge, the gap above the caption, and how far the main text reaches into the caption.
    const float kCaptionBottom = 0.56f, kCaptionTopGap = 0.08f, kCaptionOverlap = 0.08f;

    static readonly List<Button> sHeld = [];
    static SoundSource? sSpeaker;

    string mTerm = "", mText = "", mCaption = "";
    Sprite? mIcon;
    bool mInteractable = true;
    bool mIsPressed;
    Tween? mPressing;
    Label? mLabel, mCaptionLabel;
    Image? mImage;

    public string Term { get => mTerm; set { mTerm = value; Fill(); } }
    public string Text { get => mText; set { mText = value; Fill(); } }

    /// <summary>Term of a small line above the text, such as "BUY" above a price.</summary>
    [Term] public string Caption { get => mCaption; set { mCaption = value; Fill(); } }
    public Sprite? Icon { get => mIcon; set { mIcon = value; Fill(); } }
    public bool Interactable { get => mInteractable; set { mInteractable = value; Fill(); } }

    /// <summary>Sound of a tap. There is none by default, since many handlers play their own.</summary>
    public Sound? Sound { get; set; }

    /// <summary>App time at which a button last played its sound.</summary>
    public static double LastSoundTime => sSpeaker.IsAlive() ? sSpeaker.LastStartTime : double.NegativeInfinity;

    /// <summary>True if a tap counts as soon as the finger goes down, instead of when it is lifted. For buttons where timing matters.</summary>
    public bool AtOnce { get; set; }

    public Action? Tapped { get; set; }
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }

    /// <summary>Called in every frame while the button is pressed.</summary>
    public Action? Held { get; set; }

    public void Tap() => Safely.Call(Tapped);

    /// <summary>True if the button reacts to taps and nothing covers its centre.</summary>
    public bool IsInReach
    {
        get
        {
            if (!ReactsToTaps) return false;
            var hit = PointerTarget.InInterface(Rect.Box.Center);
            while (hit != null && hit != Node) hit = hit.Parent;
            return hit != null;
        }
    }

    /// <summary>Taps the button for a key: shows the press, plays the sound and calls <see cref="Tapped"/>.</summary>
    /// <returns>False, without any effect, if a finger couldn't tap the button.</returns>
    public bool Click()
    {
        if (!IsInReach) return false;
        MovePress(0); // shown like a quick tap
        TapWithSound();
        return true;
    }

    internal override bool IsShown => true;

    bool ReactsToTaps => mInteractable && FadeGroup.IsInteractable(Node);

    internal static void CallHeld()
    {
        for (var i = sHeld.Count - 1; i >= 0; i--)
        {
            // A handler may have hidden some of the buttons.
            if (i < sHeld.Count) Safely.Call(sHeld[i].Held);
        }
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        Fill();
    }

    internal override void Restyled() => Fill();

    internal override void SwitchedOff()
    {
        base.SwitchedOff();
        if (mIsPressed) EndPress();
        mPressing?.Stop();
        SetPress(0);
    }

    protected override void OnPointerEnter(Pointer p) => Hover = true;

    protected override void OnPointerExit(Pointer p) => Hover = false;

    protected override void OnPointerDown(Pointer p)
    {
        if (!ReactsToTaps || mIsPressed) return;
        mIsPressed = true;
        sHeld.Add(this);
        MovePress(1);
        Safely.Call(Pressed);
        if (AtOnce) TapWithSound();
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (mIsPressed) EndPress();
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (ReactsToTaps && !AtOnce) TapWithSound();
    }

    void TapWithSound()
    {
        if (Sound != null) PlaySound(Sound);
        Tap();
    }

    // A tap often closes the button's screen, but the sound must go on.
    static void PlaySound(Sound sound)
    {
        if (!sSpeaker.IsAlive())
        {
            sSpeaker = new Node("Interface sounds") { Lasts = true }.Add<SoundSource>();
            sSpeaker.Group = "interface";
            sSpeaker.Volume = 1;
        }
        sSpeaker.PlayOver(sound);
    }

    void EndPress()
    {
        mIsPressed = false;
        sHeld.Remove(this);
        MovePress(0);
        Safely.Call(Released);
    }

    /// <summary>Moves the button: up at 0, and all the way down at 1.</summary>
    void MovePress(float to)
    {
        mPressing?.Stop();
        // A quick tap ends before the button is all the way down, but must still be visible.
        bool isQuickTap = to == 0 && Press < 1;
        if (isQuickTap) SetPress(1);
        mPressing = Tween.Value(this, Press, to, kPressTime, SetPress).After(delay: isQuickTap ? kPressTime : 0).InAppTime();
    }

    void SetPress(float press)
    {
        Press = press;
        if (!Node.IsAlive()) return;
        Node.Squash = 1 - kSquash * press;
        foreach (var child in Node.ChildList) child.Nudge = new(0, -PressedDown);
    }

    /// <summary>Updates text, caption and icon.</summary>
    void Fill()
    {
        Off = !mInteractable;
        if (Node is not { IsActive: true }) return;
        if (mIcon != null || mImage != null) FillIcon();
        if (mText != "" || mTerm != "" || mLabel != null) FillText();
        if (mCaption != "" || mCaptionLabel != null) FillCaption();
    }

    void FillIcon()
    {
        mImage ??= Part<Image>("Icon of the button");
        mImage.Sprite = mIcon;
        mImage.KeepAspect = true;
        mImage.Alpha = mInteractable ? 1 : 0.6f;
        float height = Rect.Size.Y;
        float lip = SurfaceStyle.Depth;
        // An icon on the coloured corner may cover the lip.
        if (HasCorner) PlaceIcon(mImage, size: height * 0.77f, besideText: kCornerIconX, y: kCornerIconY, kCornerIconAngle);
        else PlaceIcon(mImage, size: (height - lip) * 0.7f, besideText: height / 2, y: lip / 2, angle: 0);
    }

    /// <param name="besideText">Distance from the left edge to the icon's centre if the button has a text. Without one, the icon is in the middle.</param>
    void PlaceIcon(Image icon, float size, float besideText, float y, float angle)
    {
        icon.Rect.AnchorMin = icon.Rect.AnchorMax = new(HasText ? 0 : 0.5f, 0.5f);
        icon.Rect.Size = new(size, size);
        icon.Rect.Position = new(HasText ? besideText : 0, y);
        icon.Node.Angle = angle;
    }

    void FillText()
    {
        mLabel ??= Part<Label>("Text of the button");
        // The largest button has a text style of its own, which is named like its surface style. Surfaces of other kinds, such as "field", only share
        // their name with a text style that isn't meant for buttons.
        bool hasOwnStyle = Style != "" && SurfaceStyle.Kind == "slab" && Styles.Texts.Contains(Style);
        string usualStyle = mInteractable ? "button" : "button-off";
        mLabel.Style = hasOwnStyle ? Style : usualStyle;
        mLabel.Align = HasCorner ? Align.Left : Align.Center;
        // Both sizes are always set, so that nothing remains of an earlier look of the button. 0 stands for the default.
        mLabel.Size = hasOwnStyle ? 0 : Rect.Size.Y * TextShare;
        if (IsMain) mLabel.MinSize = Rect.Size.Y * kMainMinTextShare;
        else if (hasOwnStyle) mLabel.MinSize = mLabel.TextStyle.Size * kOwnMinTextShare;
        else mLabel.MinSize = 0;
        if (mText != "") mLabel.Text = mText;
        else mLabel.Term = mTerm;
        PlaceText(mLabel.Rect);
    }

    /// <summary>Text size as a share of the button's height, for a button whose text has no style of its own.</summary>
    float TextShare
    {
        get
        {
            if (HasCorner) return kCornerTextShare;
            return IsMain ? kMainTextShare : kTextShare;
        }
    }

    /// <summary>Lets the text fill the button, apart from its margins, the lip and the icon.</summary>
    void PlaceText(Rect text)
    {
        float margin = IsMain ? Rect.Size.X * 0.1f : Math.Min(24, Rect.Size.X * 0.08f);
        float left = margin;
        if (HasCorner) left = kCornerTextX;
        else if (mIcon != null) left = Rect.Size.Y * 0.85f;
        text.AnchorMin = Vector2.Zero;
        text.AnchorMax = Vector2.One;
        text.OffsetMin = new(left, SurfaceStyle.Depth);
        text.OffsetMax = new(-margin, 0);
    }

    /// <summary>Shows the caption above the text, which gets less space than on its own.</summary>
    void FillCaption()
    {
        mCaptionLabel ??= Part<Label>("Caption of the button");
        mCaptionLabel.Node.Active = mCaption != "";
        if (mCaption == "" || mLabel == null) return;
        mCaptionLabel.Style = mLabel.Style;
        mCaptionLabel.Align = Align.Center;
        mCaptionLabel.Size = Rect.Size.Y * kCaptionShare;
        mCaptionLabel.Term = mCaption;
        mCaptionLabel.Rect.AnchorMin = new(0, kCaptionBottom);
        mCaptionLabel.Rect.AnchorMax = Vector2.One;
        mCaptionLabel.Rect.OffsetMin = mLabel.Rect.OffsetMin with { Y = 0 };
        mCaptionLabel.Rect.OffsetMax = mLabel.Rect.OffsetMax with { Y = -Rect.Size.Y * kCaptionTopGap };
        mLabel.Rect.AnchorMax = new(1, kCaptionBottom + kCaptionOverlap);
        if (mLabel.Size == 0 || mLabel.Size > Rect.Size.Y * kMaxCaptionedTextShare) mLabel.Size = Rect.Size.Y * kMaxCaptionedTextShare;
    }

    bool HasText => mText != "" || mTerm != "";

    /// <summary>True for the main button of a screen, which has large text and a ring, though the ring may be hidden for now.</summary>
    bool IsMain => Styles.Surface(Style).Ring != null;

    /// <summary>True for a large menu button, whose icon lies on a coloured corner.</summary>
    bool HasCorner => SurfaceStyle.Corner != null;

    // A copied button already has its parts.
    T Part<T>(string name) where T : Graphic, new()
    {
        foreach (var child in Node.ChildList)
        {
            if (child.Name == name && child.Get<T>() is { } known) return known;
        }
        var part = new Node(name, Node).Add<T>();
        part.Touchable = false;
        return part;
    }
}
