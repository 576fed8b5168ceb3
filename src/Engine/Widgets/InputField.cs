using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A line that the player writes.</summary>
public class InputField : Graphic
{
    const float kSide = 24;
    const float kCaretWidth = 5;
    const float kBlink = 0.53f;
    const float kDoubleTap = 0.35f;

    static readonly Color sCaret = Color.Parse("#FF417F")!.Value, sSelection = Color.Parse("#3FB4FF73")!.Value;

    readonly TextEdit mEdit = new();
    readonly SurfacePart mSurface = new();
    string mHint = "";
    Label? mLabel, mHintLabel;
    Node? mView;
    double mBlinkFrom, mLastTap;

    /// <summary>This press has taken hold of the whole text.</summary>
    bool mHasAll;

    /// <summary>The one that is being edited.</summary>
    internal static InputField? Focused { get; private set; }

    public string Text { get => mEdit.Text; set => Set(value, false); }
    public string Hint { get => mHint; set { mHint = value; if (mHintLabel != null) mHintLabel.Term = value; } }

    /// <summary>Most UTF-16 units; 0: no limit.</summary>
    public int Limit { get => mEdit.Limit; set => mEdit.Limit = value; }

    /// <summary>So much of its right end is another's, such as a counter's.</summary>
    public float Taken { get; set; }

    /// <summary>Who comes here wants another text than the one that he finds, such as a new name: the first key writes over it.</summary>
    public bool WritesOver { get; set; }

    public bool Interactable { get; set; } = true;
    public bool IsFocused => Focused == this;

    /// <summary>
    /// The key is for the text, and means nothing else. If another window lies on it, Enter and Escape answer that one,
    /// and then the writing goes on.
    /// </summary>
    internal static bool Wants(string key) => Focused is { } field && !(key is "Enter" or "Escape" && field.IsCovered);

    bool IsCovered => PointerTarget.InInterface(Rect.Box.Center) is { } hit && hit.GetAbove<Canvas>() != Node.GetAbove<Canvas>();

    /// <summary>Where a click does not end the writing; at first only on the field itself.</summary>
    public Node? Desk { get; set; }

    /// <summary>What stands in it cannot be taken.</summary>
    public bool IsWrong { get; set; }

    public Label Label => mLabel ??= MakeLabel("Text of the field", "field");
    public Label HintLabel => mHintLabel ??= MakeLabel("Hint of the field", "hint");

    public Action<string>? Changed { get; set; }
    public Action<string>? Submitted { get; set; }
    public Action<string>? Ended { get; set; }

    /// <summary>Left by Escape. Where nobody hears that, it has <see cref="Ended"/> as always.</summary>
    public Action? Cancelled { get; set; }

    public void Focus()
    {
        if (IsFocused || !Interactable || !IsLive) return;
        Focused?.Leave();
        Focused = this;
        // what was refused is mended, not replaced
        if (WritesOver && !IsWrong) mEdit.SelectAll();
        else mEdit.MoveTo(mEdit.Text.Length, false);
        Show();
    }

    public void Leave()
    {
        if (!IsFocused) return;
        LetGo();
        Safely.Call(Ended, Text);
    }

    void LetGo()
    {
        Focused = null;
        mEdit.MoveTo(mEdit.Caret, false);
        Show();
    }

    public void SetSilently(string text) => Set(text, true);

    internal override bool IsShown => true;

    internal override float Overhang => 6;

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        if (mHint != "") HintLabel.Term = mHint;
        Show();
    }

    internal override void SwitchedOff()
    {
        base.SwitchedOff();
        Leave();
    }

    // some systems report AltGr as Ctrl and Alt together
    static bool IsCommand => Keys.IsHeld("Ctrl") && !Keys.IsHeld("AltGr");

    internal void TakeText(string text)
    {
        if (IsCommand || Keys.IsHeld("Alt") && !Keys.IsHeld("AltGr") && text.Length == 1 && text[0] < 128) return;
        Edit(() => mEdit.Insert(text));
    }

    internal void TakeKey(string key)
    {
        var (word, select) = (IsCommand, Keys.IsHeld("Shift"));
        switch (key)
        {
            case "Enter":
                // who hears it may ask for the next line: then editing goes on
                LetGo();
                Safely.Call(Submitted, Text);
                if (!IsFocused) Safely.Call(Ended, Text);
                break;
            case "Escape":
                // who takes back what was written must not hear before that it is to be kept
                LetGo();
                if (Cancelled != null) Safely.Call(Cancelled);
                else Safely.Call(Ended, Text);
                break;
            case "Backspace": Edit(() => mEdit.Delete(false, word)); break;
            case "Delete": Edit(() => mEdit.Delete(true, word)); break;
            case "Left": Edit(() => mEdit.Move(false, word, select)); break;
            case "Right": Edit(() => mEdit.Move(true, word, select)); break;
            case "Home" or "Up": Edit(() => mEdit.MoveTo(0, select)); break;
            case "End" or "Down": Edit(() => mEdit.MoveTo(mEdit.Text.Length, select)); break;
            case "A" when word: Edit(mEdit.SelectAll); break;
            case "C" or "X" when word: Copy(key == "X"); break;
            case "V" when word: Edit(() => mEdit.Insert(Device.Clipboard)); break;
        }
    }

    internal override void Paint(Painter painter)
    {
        var (width, height) = (painter.Size.X, painter.Size.Y);
        mSurface.Paint(painter, IsWrong ? "field-wrong" : "field", new SKRect(0, 0, width, height), Interactable ? Color : Color with { A = Color.A * 0.6f });
        // who hides the letters shows them in his own way, and the caret too
        if (!IsFocused || Label.Alpha == 0) return;
        var (top, bottom) = (height * 0.18f, height * 0.86f);
        if (mEdit.HasSelection)
        {
            var (from, to) = (Math.Max(Scrolled(mEdit.From), kSide), Math.Min(Scrolled(mEdit.To), width - kSide - Taken));
            PaintBox(painter, new SKRect(from, top, to, bottom), sSelection);
        }
        if ((Clock.AppNow - mBlinkFrom) % (2 * kBlink) >= kBlink) return;
        var caret = Scrolled(mEdit.Caret) - kCaretWidth / 2;
        PaintBox(painter, new SKRect(caret, top, caret + kCaretWidth, bottom), sCaret);
    }

    protected override void OnPointerDown(Pointer p)
    {
        if (!Interactable || !FadeGroup.IsInteractable(Node)) return;
        var isNew = !IsFocused;
        Focus();
        if (!IsFocused) return;
        mHasAll = isNew && mEdit.HasSelection;
        if (mHasAll) return;
        var place = PlaceAt(p);
        if (!isNew && Clock.AppNow - mLastTap < kDoubleTap) mEdit.SelectWord(place);
        else mEdit.MoveTo(place, Keys.IsHeld("Shift") && !isNew);
        mLastTap = Clock.AppNow;
        Show();
    }

    protected override void OnDrag(Pointer p)
    {
        if (!IsFocused || mHasAll) return;
        mEdit.MoveTo(PlaceAt(p), true);
        Show();
    }

    void Copy(bool cut)
    {
        if (!mEdit.HasSelection) return;
        Device.Clipboard = mEdit.Selected;
        if (cut) Edit(() => mEdit.Insert(""));
    }

    void Edit(Action change)
    {
        var before = mEdit.Text;
        change();
        Show();
        if (mEdit.Text != before) Safely.Call(Changed, mEdit.Text);
    }

    void Set(string text, bool silently)
    {
        var before = mEdit.Text;
        mEdit.Set(text ?? "");
        Show();
        if (!silently && mEdit.Text != before) Safely.Call(Changed, mEdit.Text);
    }

    void Show()
    {
        mBlinkFrom = Clock.AppNow;
        if (Node is not { IsActive: true }) return;
        // a common blank at the end takes no room in a line, but the caret must move on
        Label.Text = Engine.Label.Escape(mEdit.Text.Replace(' ', '\u00A0'));
        if (mHintLabel != null) mHintLabel.Enabled = mEdit.Text == "";
        KeepCaretInView();
    }

    // the text lies in a window as wide as the field and slides below it
    void KeepCaretInView()
    {
        var view = Rect.Size.X - 2 * kSide - Taken;
        var width = Math.Max(view, ((IMeasured)Label).WantedWidth + kCaretWidth);
        Label.Rect.SizeDelta = new(width, Label.Rect.SizeDelta.Y);
        var caret = Label.PlaceOfLetter(mEdit.Caret).X;
        var shift = IsFocused ? -Label.Rect.Position.X : 0;
        shift = Math.Clamp(shift, caret + kCaretWidth - view, caret);
        shift = Math.Clamp(shift, 0, width - view);
        Label.Rect.Position = new(-shift, 0);
    }

    float Scrolled(int place) => kSide + Label.Rect.Position.X + Label.PlaceOfLetter(place).X;

    int PlaceAt(Pointer p)
    {
        var x = Node.ToLocal(p.Position).X + Rect.Size.X * Rect.Pivot.X - kSide - Label.Rect.Position.X;
        return Label.LetterAt(new(x, Label.Rect.Size.Y / 2));
    }

    Label MakeLabel(string name, string style)
    {
        mView ??= Node.Find("View of the field") ?? MakeView();
        if (mView.Find(name)?.Get<Label>() is { } known) return known;
        var label = new Node(name, mView).Add<Label>();
        label.Style = style;
        label.Align = Align.Left;
        label.Wrap = false;
        label.MinSize = 1000;
        (label.Rect.AnchorMin, label.Rect.AnchorMax, label.Rect.Pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        label.Rect.SizeDelta = new(Rect.Size.X - 2 * kSide - Taken, 0);
        label.Rect.Position = default;
        return label;
    }

    Node MakeView()
    {
        var view = new Node("View of the field", Node);
        view.Rect!.OffsetMin = new(kSide, 0);
        view.Rect.OffsetMax = new(-kSide - Taken, 0);
        view.Add<Mask>().Padding = new(-kCaretWidth, -kCaretWidth, 0, 0);
        return view;
    }

    static void PaintBox(Painter painter, SKRect box, Color color) => painter.Quad(Blank.Sprite.Texture, Blank.Sprite.Area, box, color);
}
