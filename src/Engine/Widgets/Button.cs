using System.Numerics;

namespace Engine;

/// <summary>A panel that can be tapped, with its text and its icon.</summary>
public class Button : Panel
{
    const float kPressTime = 0.05f;
    const float kSquash = 0.04f;
    const float kTextShare = 0.37f;

    static readonly List<Button> sHeld = [];
    static SoundSource? sSpeaker;

    string mTerm = "", mText = "";
    Sprite? mIcon;
    bool mInteractable = true;
    bool mIsPressed;
    Tween? mPressing;
    Label? mLabel;
    Image? mImage;

    public string Term { get => mTerm; set { mTerm = value; Fill(); } }
    public string Text { get => mText; set { mText = value; Fill(); } }
    public Sprite? Icon { get => mIcon; set { mIcon = value; Fill(); } }
    public bool Interactable { get => mInteractable; set { mInteractable = value; Fill(); } }

    /// <summary>What a tap sounds like; none by itself, since many handlers have a sound of their own.</summary>
    public Sound? Sound { get; set; }

    public Action? Tapped { get; set; }
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Held { get; set; }

    public void Tap() => Safely.Call(Tapped);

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
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (mIsPressed) EndPress();
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (!Answers) return;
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
    }

    void FillIcon()
    {
        mImage ??= Part<Image>("Icon of the button");
        mImage.Sprite = mIcon;
        mImage.KeepAspect = true;
        mImage.Alpha = mInteractable ? 1 : 0.6f;
        var size = Rect.Size;
        var height = (size.Y - SurfaceStyle.Depth) * 0.7f;
        var hasText = mText != "" || mTerm != "";
        mImage.Rect.AnchorMin = mImage.Rect.AnchorMax = new(hasText ? 0 : 0.5f, 0.5f);
        mImage.Rect.Size = new(height, height);
        mImage.Rect.Position = new(hasText ? size.Y / 2 : 0, SurfaceStyle.Depth / 2);
    }

    void FillText()
    {
        mLabel ??= Part<Label>("Text of the button");
        mLabel.Style = mInteractable ? "button" : "button-off";
        mLabel.Align = Align.Center;
        mLabel.Size = Rect.Size.Y * kTextShare;
        if (mText != "") mLabel.Text = mText;
        else mLabel.Term = mTerm;
        var side = Math.Min(24, Rect.Size.X * 0.08f);
        (mLabel.Rect.AnchorMin, mLabel.Rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        mLabel.Rect.OffsetMin = new(mIcon != null ? Rect.Size.Y * 0.85f : side, SurfaceStyle.Depth);
        mLabel.Rect.OffsetMax = new(-side, 0);
    }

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
