using System.Numerics;

namespace Engine;

/// <summary>Shows the chosen option, and a list of all options when it is tapped.</summary>
public class DropDown : Panel
{
    const float kRowHeight = 64;
    const float kPadding = 12;
    const float kGap = 8; // between the field and the list
    const int kMaxRows = 6;
    const int kListOrder = 30_000; // in front of every screen

    static readonly Color sChosenColor = new(0x5F / 255f, 0x3F / 255f, 0xD0 / 255f);

    static DropDown? sOpen;

    int mIndex;
    List<string> mOptions = [];
    Label? mLabel;
    Node? mList;

    public DropDown() => Style = "field";

    public List<string> Options { get => mOptions; set { mOptions = value; Show(); } }

    public int Index
    {
        get => mIndex;
        set
        {
            // The index may be set before the options.
            bool isTooLarge = mOptions.Count > 0 && value >= mOptions.Count;
            if (mIndex == value || value < 0 || isTooLarge) return;
            mIndex = value;
            Show();
            Safely.Call(Changed, value);
        }
    }

    public Action<int>? Changed { get; set; }

    internal override bool IsShown => true;

    /// <summary>Closes an open list on Escape. Returns true if the key was used for that.</summary>
    internal static bool TakeKey(string key)
    {
        if (key != "Escape" || !sOpen.IsAlive() || !sOpen.mList.IsAlive()) return false;
        sOpen.Close();
        return true;
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        Show();
    }

    internal override void SwitchedOff()
    {
        base.SwitchedOff();
        Close();
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (!FadeGroup.IsInteractable(Node)) return;
        if (mList.IsAlive()) Close();
        else if (mOptions.Count > 0) Open();
    }

    void Show()
    {
        if (Node is not { IsActive: true }) return;
        if (mLabel == null)
        {
            // A copied field already has its parts.
            var text = Node.Find("Chosen option") ?? new Node("Chosen option", Node);
            mLabel = text.Get<Label>() ?? text.Add<Label>();
            mLabel.Style = "field";
            mLabel.Align = Align.Left;
            mLabel.Rect.OffsetMin = new(24, 0);
            mLabel.Rect.OffsetMax = new(-76, 0);
            var arrowNode = Node.Find("Arrow") ?? new Node("Arrow", Node);
            var arrow = arrowNode.Get<Image>() ?? arrowNode.Add<Image>();
            arrow.Sprite = Content.Get<Sprite>("chevron_down");
            arrow.Touchable = false;
            arrow.KeepAspect = true;
            arrow.Rect.CopyFrom(Engine.Rect.Parse("right -22 0 34 34")!);
        }
        // Options may be terms or plain texts: a text that is no term is shown as it is.
        mLabel.Term = mIndex < mOptions.Count ? mOptions[mIndex] : "";
    }

    void Open()
    {
        sOpen = this;
        mList = new Node("Options", Node);
        mList.Add<Canvas>().Order = kListOrder;
        MakeBackdrop(mList);

        var height = Math.Min(mOptions.Count, kMaxRows) * kRowHeight + 2 * kPadding;
        var box = new Node("List", mList);
        var rect = box.Rect!;
        // The list opens below the field, or above it if there is no room.
        var hasRoomBelow = Rect.Box.Y - height > 0;
        var edge = hasRoomBelow ? 0 : 1;
        rect.AnchorMin = new(0, edge);
        rect.AnchorMax = new(1, edge);
        rect.Pivot = new(0.5f, 1 - edge);
        rect.SizeDelta = new(0, height);
        rect.Position = new(0, hasRoomBelow ? -kGap : kGap);
        box.Add<Panel>().Style = "panel";

        var view = new Node("View", box);
        view.Rect!.OffsetMin = new(kPadding, kPadding);
        view.Rect.OffsetMax = new(-kPadding, -kPadding);
        var rows = new Node("Rows", view);
        PlaceAcross(rows.Rect!, y: 0, height: mOptions.Count * kRowHeight);
        for (var i = 0; i < mOptions.Count; i++) MakeRow(rows, i);
        view.Add<ScrollView>().Content = rows;
        box.Scale = new(1, 0.6f);
        box.ScaleTo(1, 1, time: 0.15f).With(Ease.OutBack).InAppTime();
    }

    void Close()
    {
        mList?.Destroy();
        mList = null;
    }

    /// <summary>Covers the whole canvas, so that a tap beside the list closes it.</summary>
    void MakeBackdrop(Node list)
    {
        var backdrop = new Node("Backdrop", list);
        var rect = backdrop.Rect!;
        rect.AnchorMin = rect.AnchorMax = new(0.5f);
        // Twice the size, since the backdrop is centred on the field, which may be at the edge of the screen.
        rect.Size = Screen.Size * 2;
        var image = backdrop.Add<Image>();
        image.Alpha = 0;
        backdrop.Add<TapArea>().Tapped = Close;
    }

    void MakeRow(Node rows, int index)
    {
        var row = new Node(mOptions[index], rows);
        PlaceAcross(row.Rect!, y: -index * kRowHeight, kRowHeight);
        // Visible only in the chosen row. In the others, the image still receives taps.
        var face = row.Add<Image>();
        face.Color = index == mIndex ? sChosenColor : sChosenColor with { A = 0 };
        row.Add<TapArea>().Tapped = () =>
        {
            Close();
            Index = index;
        };
        var label = new Node("Text", row).Add<Label>();
        label.Style = "body";
        label.Align = Align.Left;
        label.Term = mOptions[index];
        label.Rect.OffsetMin = new(20, 0);
        label.Rect.OffsetMax = new(-20, 0);
    }

    /// <summary>Makes a node as wide as its parent.</summary>
    /// <param name="y">Position of the node's upper edge relative to that of the parent. Negative values lie below it.</param>
    static void PlaceAcross(Rect rect, float y, float height)
    {
        rect.AnchorMin = new(0, 1);
        rect.AnchorMax = new(1, 1);
        rect.Pivot = new(0.5f, 1);
        rect.Position = new(0, y);
        rect.SizeDelta = new(0, height);
    }
}
