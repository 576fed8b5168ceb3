using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A text field with a single line.</summary>
public class InputField : Graphic
{
    const float kPadding = 24;
    const float kCaretWidth = 5;
    const float kBlinkTime = 0.53f;
    const float kDoubleTapTime = 0.35f;

    static readonly Color sCaretColor = Color.Parse("#FF417F")!.Value, sSelectionColor = Color.Parse("#3FB4FF73")!.Value;

    readonly TextEdit mEdit = new();
    readonly SurfacePart mSurface = new();
    string mHint = "";
    Label? mLabel, mHintLabel;
    Node? mView;
    double mBlinkFrom, mLastTap;

    /// <summary>True if the current press has selected the whole text. Dragging then doesn't change the selection.</summary>
    bool mHasSelectedAll;

    /// <summary>The field that is being edited; null if there is none.</summary>
    internal static InputField? Focused { get; private set; }

    public string Text { get => mEdit.Text; set => Set(value, silently: false); }
    public string Hint { get => mHint; set { mHint = value; if (mHintLabel != null) mHintLabel.Term = value; } }

    /// <summary>Maximum length in UTF-16 units; 0 for no limit.</summary>
    public int Limit { get => mEdit.Limit; set => mEdit.Limit = value; }

    /// <summary>Width at the right end that is used by something else, such as a counter.</summary>
    public float Taken { get; set; }

    /// <summary>
    /// True if entering the field selects its text, so that typing replaces it. An invalid text isn't selected, since it is to be corrected.
    /// </summary>
    public bool WritesOver { get; set; }

    public bool Interactable { get; set; } = true;
    public bool IsFocused => Focused == this;

    /// <summary>
    /// Whether a key is meant for the focused field alone. If another window covers the field, Enter and Escape are meant for that window,
    /// and editing goes on afterwards.
    /// </summary>
    internal static bool Wants(string key)
    {
        if (Focused is not { } field) return false;
        bool closesWindow = key is "Enter" or "Escape";
        return !closesWindow || !field.IsCovered;
    }

    bool IsCovered => PointerTarget.InInterface(Rect.Box.Center) is { } hit && hit.GetAbove<Canvas>() != Node.GetAbove<Canvas>();

    /// <summary>The node on which clicks don't end the editing, including everything below it. If it is null, the field itself is that node.</summary>
    public Node? EditArea { get; set; }

    /// <summary>True to mark the text as invalid.</summary>
    public bool IsWrong { get; set; }

    public Label Label => mLabel ??= MakeLabel("Text of the field", "field");
    public Label HintLabel => mHintLabel ??= MakeLabel("Hint of the field", "hint");

    public Action<string>? Changed { get; set; }
    public Action<string>? Submitted { get; set; }
    public Action<string>? Ended { get; set; }

    /// <summary>Called when the player leaves the field with Escape. Without a handler, <see cref="Ended"/> is called instead.</summary>
    public Action? Cancelled { get; set; }

    public void Focus()
    {
        if (IsFocused || !Interactable || !IsLive) return;
        Focused?.Leave();
        Focused = this;
        if (WritesOver && !IsWrong) mEdit.SelectAll();
        else mEdit.MoveTo(mEdit.Text.Length, select: false);
        Show();
    }

    public void Leave()
    {
        if (!IsFocused) return;
        LetGo();
        Safely.Call(Ended, Text);
    }

    /// <summary>Ends the editing without calling a handler.</summary>
    void LetGo()
    {
        Focused = null;
        mEdit.MoveTo(mEdit.Caret, select: false); // removes the selection
        Show();
    }

    public void SetSilently(string text) => Set(text, silently: true);

    internal override bool IsShown => true;

    // Half of the outline lies outside the rectangle.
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

    // Some systems report AltGr as Ctrl and Alt together.
    static bool IsCommand => Keys.IsHeld("Ctrl") && !Keys.IsHeld("AltGr");

    internal void TakeText(string text)
    {
        // With Alt, a Mac types special characters such as "å", which aren't shortcuts.
        bool isAltShortcut = Keys.IsHeld("Alt") && !Keys.IsHeld("AltGr") && text.Length == 1 && text[0] < 128;
        if (IsCommand || isAltShortcut) return;
        Edit(() => mEdit.Insert(text));
    }

    internal void TakeKey(string key)
    {
        bool isCommand = IsCommand;
        bool select = Keys.IsHeld("Shift");
        switch (key)
        {
            case "Enter":
                // The handler may focus the field again for the next line. Then editing goes on.
                LetGo();
                Safely.Call(Submitted, Text);
                if (!IsFocused) Safely.Call(Ended, Text);
                break;
            case "Escape":
                // If there is a handler for Cancelled, Ended isn't called, since it would save the text that is being discarded.
                LetGo();
                if (Cancelled != null) Safely.Call(Cancelled);
                else Safely.Call(Ended, Text);
                break;
            case "Backspace": Edit(() => mEdit.Delete(forwards: false, word: isCommand)); break;
            case "Delete": Edit(() => mEdit.Delete(forwards: true, word: isCommand)); break;
            case "Left": Edit(() => mEdit.Move(forwards: false, word: isCommand, select)); break;
            case "Right": Edit(() => mEdit.Move(forwards: true, word: isCommand, select)); break;
            case "Home" or "Up": Edit(() => mEdit.MoveTo(0, select)); break;
            case "End" or "Down": Edit(() => mEdit.MoveTo(mEdit.Text.Length, select)); break;
            case "A" when isCommand: Edit(mEdit.SelectAll); break;
            case "C" or "X" when isCommand: Copy(cut: key == "X"); break;
            case "V" when isCommand: Edit(() => mEdit.Insert(Device.Clipboard)); break;
        }
    }

    internal override void Paint(Painter painter)
    {
        float width = painter.Size.X;
        float height = painter.Size.Y;
        var color = Interactable ? Color : Color with { A = Color.A * 0.6f };
        mSurface.Paint(painter, IsWrong ? "field-wrong" : "field", new SKRect(0, 0, width, height), color);
        // If the label is invisible, something else shows the text and the caret.
        if (!IsFocused || Label.Alpha == 0) return;
        float top = height * 0.18f;
        float bottom = height * 0.86f;
        if (mEdit.HasSelection)
        {
            float from = Math.Max(XOf(mEdit.From), kPadding);
            float to = Math.Min(XOf(mEdit.To), width - kPadding - Taken);
            PaintBox(painter, new SKRect(from, top, to, bottom), sSelectionColor);
        }
        bool isCaretOff = (Clock.AppNow - mBlinkFrom) % (2 * kBlinkTime) >= kBlinkTime;
        if (isCaretOff) return;
        var caret = XOf(mEdit.Caret) - kCaretWidth / 2;
        PaintBox(painter, new SKRect(caret, top, caret + kCaretWidth, bottom), sCaretColor);
    }

    protected override void OnPointerDown(Pointer p)
    {
        if (!Interactable || !FadeGroup.IsInteractable(Node)) return;
        bool wasFocused = IsFocused;
        Focus();
        if (!IsFocused) return;
        mHasSelectedAll = !wasFocused && mEdit.HasSelection;
        if (mHasSelectedAll) return;
        var place = PlaceAt(p);
        bool isDoubleTap = wasFocused && Clock.AppNow - mLastTap < kDoubleTapTime;
        if (isDoubleTap) mEdit.SelectWord(place);
        else mEdit.MoveTo(place, select: wasFocused && Keys.IsHeld("Shift"));
        mLastTap = Clock.AppNow;
        Show();
    }

    protected override void OnDrag(Pointer p)
    {
        if (!IsFocused || mHasSelectedAll) return;
        mEdit.MoveTo(PlaceAt(p), select: true);
        Show();
    }

    void Copy(bool cut)
    {
        if (!mEdit.HasSelection) return;
        Device.Clipboard = mEdit.Selected;
        if (cut) Edit(() => mEdit.Insert("")); // replaces the selection with nothing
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
        // A normal space at the end of a line has no width, but the caret must move on.
        Label.Text = Engine.Label.Escape(mEdit.Text.Replace(' ', '\u00A0'));
        if (mHintLabel != null) mHintLabel.Enabled = mEdit.Text == "";
        KeepCaretInView();
    }

    // The text is clipped to the field, and moves sideways to keep the caret visible.
    void KeepCaretInView()
    {
        float visibleWidth = Rect.Size.X - 2 * kPadding - Taken;
        float width = Math.Max(visibleWidth, ((IMeasured)Label).WantedWidth + kCaretWidth);
        Label.Rect.SizeDelta = new(width, Label.Rect.SizeDelta.Y);
        var caret = Label.PlaceOfLetter(mEdit.Caret).X;
        // While the field is being edited, its text moves only if it has to.
        var shift = IsFocused ? -Label.Rect.Position.X : 0;
        shift = Math.Clamp(shift, caret + kCaretWidth - visibleWidth, caret); // keeps the caret visible
        shift = Math.Clamp(shift, 0, width - visibleWidth); // leaves no gap beside the text
        Label.Rect.Position = new(-shift, 0);
    }

    float XOf(int place) => kPadding + Label.Rect.Position.X + Label.PlaceOfLetter(place).X;

    int PlaceAt(Pointer p)
    {
        var fromLeftEdge = Node.ToLocal(p.Position).X + Rect.Size.X * Rect.Pivot.X;
        var inLabel = fromLeftEdge - kPadding - Label.Rect.Position.X;
        return Label.LetterAt(new(inLabel, Label.Rect.Size.Y / 2));
    }

    Label MakeLabel(string name, string style)
    {
        // A copied field already has its view and its labels.
        mView ??= Node.Find("View of the field") ?? MakeView();
        if (mView.Find(name)?.Get<Label>() is { } known) return known;
        var label = new Node(name, mView).Add<Label>();
        label.Style = style;
        label.Align = Align.Left;
        label.Wrap = false;
        label.MinSize = 1000; // A long text is scrolled, not shrunk.
        label.Rect.AnchorMin = Vector2.Zero;
        label.Rect.AnchorMax = new(0, 1);
        label.Rect.Pivot = new(0, 0.5f);
        label.Rect.SizeDelta = new(Rect.Size.X - 2 * kPadding - Taken, 0);
        label.Rect.Position = default;
        return label;
    }

    Node MakeView()
    {
        var view = new Node("View of the field", Node);
        view.Rect!.OffsetMin = new(kPadding, 0);
        view.Rect.OffsetMax = new(-kPadding - Taken, 0);
        // Slightly wider than the text's area, so that letters aren't cut off at its edges.
        view.Add<Mask>().Padding = new(Left: -kCaretWidth, Right: -kCaretWidth, Top: 0, Bottom: 0);
        return view;
    }

    static void PaintBox(Painter painter, SKRect box, Color color) => painter.Quad(Blank.Sprite.Texture, Blank.Sprite.Area, box, color);
}
