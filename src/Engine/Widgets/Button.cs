using System.Numerics;

namespace Engine;

/// <summary>A panel that can be tapped, with its text and its icon.</summary>
public class Button : Panel
{
    const float kPressTime = 0.05f;
    const float kSquash = 0.04f;
    const float kTextShare = 0.37f, kMainTextShare = 0.53f, kMainSmallest = 0.3f, kOwnSmallest = 0.55f;
    const float kCaptionShare = 0.26f, kCaptionFrom = 0.56f, kCaptionedShare = 0.46f;
    const float kCornerMiddle = 52, kCornerTilt = 5, kCornerText = 122, kCornerTextShare = 0.34f;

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

    /// <summary>The term of a small line above the text, such as what the price below it pays.</summary>
    [Term] public string Caption { get => mCaption; set { mCaption = value; Fill(); } }
    public Sprite? Icon { get => mIcon; set { mIcon = value; Fill(); } }
    public bool Interactable { get => mInteractable; set { mInteractable = value; Fill(); } }

    /// <summary>What a tap sounds like; none by itself, since many handlers have a sound of their own.</summary>
    public Sound? Sound { get; set; }

    /// <summary>When a tap on any button last sounded, in app time.</summary>
    public static double Heard => sSpeaker.IsAlive() ? sSpeaker.Began : double.NegativeInfinity;

    /// <summary>A tap counts as soon as the finger is down, not when it is lifted: where the moment decides.</summary>
    public bool AtOnce { get; set; }

    public Action? Tapped { get; set; }
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Held { get; set; }

    public void Tap() => Safely.Call(Tapped);

    /// <summary>It is switched on, and nothing lies on it.</summary>
    public bool IsInReach
    {
        get
        {
            if (!Answers) return false;
            var hit = PointerTarget.InInterface(Rect.Box.Center);
            while (hit != null && hit != Node) hit = hit.Parent;
            return hit != null;
        }
    }

    /// <summary>What a key does in a finger's place.</summary>
    /// <returns>False, and nothing happens, when no finger could.</returns>
    public bool Click()
    {
        if (!IsInReach) return false;
        MovePress(0);
        Answer();
        return true;
    }

    internal override bool IsShown => true;

    bool Answers => mInteractable && FadeGroup.IsInteractable(Node);

    internal static void CallHeld()
    {
        for (var i = sHeld.Count - 1; i >= 0; i--) Safely.Call(sHeld[i].Held);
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
        if (!Answers || mIsPressed) return;
        mIsPressed = true;
        sHeld.Add(this);
        MovePress(1);
        Safely.Call(Pressed);
        if (AtOnce) Answer();
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (mIsPressed) EndPress();
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (Answers && !AtOnce) Answer();
    }

    void Answer()
    {
        if (Sound != null) PlaySound(Sound);
        Tap();
    }

    // a tap often closes the screen that the button lies on, and the sound must live on
    static void PlaySound(Sound sound)
    {
        if (!sSpeaker.IsAlive())
        {
            sSpeaker = new Node("Interface sounds") { Lasts = true }.Add<SoundSource>();
            (sSpeaker.Group, sSpeaker.Volume) = ("interface", 1);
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

    void MovePress(float to)
    {
        mPressing?.Stop();
        // a quick tap goes down and up within one frame and must still be seen
        var delay = to == 0 && Press < 1 ? kPressTime : 0;
        if (delay > 0) SetPress(1);
        mPressing = Tween.Value(this, Press, to, kPressTime, SetPress).After(delay).InAppTime();
    }

    void SetPress(float press)
    {
        Press = press;
        if (!Node.IsAlive()) return;
        Node.Squash = 1 - kSquash * press;
        foreach (var child in Node.ChildList) child.Nudge = new(0, -PressedDown);
    }

    /// <summary>Brings text and icon in line with what was set.</summary>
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
        (mImage.Sprite, mImage.KeepAspect, mImage.Alpha) = (mIcon, true, mInteractable ? 1 : 0.6f);
        var (size, lip) = (Rect.Size, SurfaceStyle.Depth);
        var rect = mImage.Rect;
        var share = HasCorner ? 0.77f : 0.7f;
        var height = (size.Y - (HasCorner ? 0 : lip)) * share;
        rect.AnchorMin = rect.AnchorMax = new(HasText ? 0 : 0.5f, 0.5f);
        rect.Size = new(height, height);
        rect.Position = new(!HasText ? 0 : HasCorner ? kCornerMiddle : size.Y / 2, HasCorner ? 6 : lip / 2);
        mImage.Node.Angle = HasCorner ? kCornerTilt : 0;
    }

    void FillText()
    {
        mLabel ??= Part<Label>("Text of the button");
        // the largest button of all has letters of its own
        var own = Style != "" && SurfaceStyle.Kind == "slab" && Styles.Texts.Contains(Style);
        mLabel.Style = own ? Style : mInteractable ? "button" : "button-off";
        mLabel.Align = HasCorner ? Align.Left : Align.Center;
        // a button that was off keeps nothing of that look
        mLabel.Size = own ? 0 : Rect.Size.Y * (HasCorner ? kCornerTextShare : IsMain ? kMainTextShare : kTextShare);
        mLabel.MinSize = IsMain ? Rect.Size.Y * kMainSmallest : own ? mLabel.TextStyle.Size * kOwnSmallest : 0;
        if (mText != "") mLabel.Text = mText;
        else mLabel.Term = mTerm;
        var side = IsMain ? Rect.Size.X * 0.1f : Math.Min(24, Rect.Size.X * 0.08f);
        (mLabel.Rect.AnchorMin, mLabel.Rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        mLabel.Rect.OffsetMin = new(HasCorner ? kCornerText : mIcon != null ? Rect.Size.Y * 0.85f : side, SurfaceStyle.Depth);
        mLabel.Rect.OffsetMax = new(-side, 0);
    }

    /// <summary>Both lines share the place that one has else.</summary>
    void FillCaption()
    {
        mCaptionLabel ??= Part<Label>("Caption of the button");
        mCaptionLabel.Node.Active = mCaption != "";
        if (mCaption == "" || mLabel == null) return;
        mCaptionLabel.Style = mLabel.Style;
        mCaptionLabel.Align = Align.Center;
        mCaptionLabel.Size = Rect.Size.Y * kCaptionShare;
        mCaptionLabel.Term = mCaption;
        (mCaptionLabel.Rect.AnchorMin, mCaptionLabel.Rect.AnchorMax) = (new(0, kCaptionFrom), Vector2.One);
        mCaptionLabel.Rect.OffsetMin = mLabel.Rect.OffsetMin with { Y = 0 };
        mCaptionLabel.Rect.OffsetMax = mLabel.Rect.OffsetMax with { Y = -Rect.Size.Y * 0.08f };
        mLabel.Rect.AnchorMax = new(1, kCaptionFrom + 0.08f);
        if (mLabel.Size == 0 || mLabel.Size > Rect.Size.Y * kCaptionedShare) mLabel.Size = Rect.Size.Y * kCaptionedShare;
    }

    bool HasText => mText != "" || mTerm != "";

    /// <summary>The most important button of its screen: its word is large, and a ring lies round it unless it costs something.</summary>
    bool IsMain => Styles.Surface(Style).Ring != null;

    /// <summary>A large menu button: its icon lies on a coloured corner.</summary>
    bool HasCorner => SurfaceStyle.Corner != null;

    // a copied button brings its parts along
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
