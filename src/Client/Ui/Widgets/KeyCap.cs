namespace Client;

/// <summary>Shows the key of an action as a key cap, which moves down while the key is held.</summary>
public sealed class KeyCap : Component
{
    /// <summary>Value of <see cref="Key"/> that stands for the left mouse button.</summary>
    const string kMouse = "Mouse";

    const float kRelativeTextSize = 0.57f, kTextPadding = 30, kPressDepth = 4;

    [Field] string mKey = "";
    [Field] Label mName = null!;
    [Field] Node mCap = null!, mPlate = null!, mMouse = null!;

    string mPrinted = "";

    public string Key
    {
        get => mKey;
        set
        {
            mKey = value;
            Show();
        }
    }

    protected override void OnCreated() => Show();

    protected override void OnFrame()
    {
        // The player may have switched to another keyboard layout.
        if (Keys.Printed(mKey) != mPrinted) Show();
        bool isHeld = mKey == kMouse ? Pointer.Main.IsDown : Keys.IsDown(mKey);
        mCap.Rect!.Position = new(0, isHeld ? -kPressDepth : 0);
    }

    void Show()
    {
        mPrinted = Keys.Printed(mKey);
        bool isMouse = mKey == kMouse;
        mMouse.Active = isMouse;
        mPlate.Active = !isMouse;
        mName.Size = Rect.Size.Y * kRelativeTextSize;
        mName.Text = Texts.Find($"KEY_{mKey.ToUpperInvariant()}") ?? mPrinted;
        // Keys with long names have a wider cap.
        if (!isMouse && mKey.Length > 1) Rect.Size = new(Math.Max(Rect.Size.Y, mName.WantedWidth + kTextPadding), Rect.Size.Y);
    }
}
