namespace Client;

/// <summary>The cap of the key that does what its button does; it sinks while the key is held.</summary>
public sealed class KeyCap : Component
{
    /// <summary>In place of a key's name: the left mouse button.</summary>
    const string kMouse = "Mouse";

    const float kLetter = 0.57f, kBesideWord = 30, kSinks = 4;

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
        // he may have chosen another layout for his keyboard
        if (Keys.Printed(mKey) != mPrinted) Show();
        bool isHeld = mKey == kMouse ? Pointer.Main.IsDown : Keys.IsDown(mKey);
        mCap.Rect!.Position = new(0, isHeld ? -kSinks : 0);
    }

    void Show()
    {
        mPrinted = Keys.Printed(mKey);
        bool isMouse = mKey == kMouse;
        (mMouse.Active, mPlate.Active) = (isMouse, !isMouse);
        mName.Size = Rect.Size.Y * kLetter;
        mName.Text = Texts.Find($"KEY_{mKey.ToUpperInvariant()}") ?? mPrinted;
        // a word makes the cap wider
        if (!isMouse && mKey.Length > 1) Rect.Size = new(Math.Max(Rect.Size.Y, mName.WantedWidth + kBesideWord), Rect.Size.Y);
    }
}
