using Protocol;

namespace Client;

/// <summary>
/// A control of the match that stands where the player put it. In the editor its twin can be dragged and resized;
/// both read the same place.
/// </summary>
public sealed class ControlsWidget : Component
{
    const float kSmallest = 0.001f;

    [Field] public string Id { get; set; } = "";
    [Field] public float MinSize { get; set; } = 0.7f;
    [Field] public float MaxSize { get; set; } = 1.4f;
    [Field] bool isEditable;
    [Field] Node? mSelected;

    (Vector2 Position, float Scale) mAuthored;

    public bool IsShown => Node.IsActive;
    public float Scale => Node.Scale.X;

    /// <summary>Somebody took it in his hand.</summary>
    public Action<ControlsWidget>? Taken { get; set; }

    /// <summary>He let go of it.</summary>
    public Action<ControlsWidget>? Dropped { get; set; }

    protected override void OnCreated() => mAuthored = (Node.Rect!.Position, Node.Scale.X);

    protected override void OnEnabled() => Init();

    /// <summary>Takes the place that is kept, or the one it was made for.</summary>
    public void Init()
    {
        var (place, scale) = mAuthored;
        if (Json.ReadObject(LocalStorage.Instance.GetStringOrDefault(Id)) is { } kept && kept.GetValueOrDefault("Position") is Dictionary<string, object?> position)
        {
            place = new(ToFloat(position.GetValueOrDefault("x")), ToFloat(position.GetValueOrDefault("y")));
            scale = ToFloat(kept.GetValueOrDefault("Scale"));
        }
        (Node.Rect!.Position, Node.Scale) = (place, new(scale < kSmallest ? 1 : scale));
    }

    public void Save() => LocalStorage.Instance.SetString(Id, Json.Write(new Dictionary<string, object?>
    {
        ["Id"] = Id,
        ["Position"] = new Dictionary<string, object?> { ["x"] = Node.Rect!.Position.X, ["y"] = Node.Rect.Position.Y },
        ["Scale"] = Scale,
    }));

    public void Reset()
    {
        (Node.Rect!.Position, Node.Scale) = (mAuthored.Position, new(mAuthored.Scale));
        Save();
    }

    public void OnScalingWidget(float value)
    {
        Node.Scale = new(value);
        ClampToWindow();
        Save();
    }

    public void Select(bool isSelected)
    {
        if (mSelected != null) mSelected.Active = isSelected;
    }

    /// <summary>They are round: their corners may lie over each other.</summary>
    public bool Overlaps(ControlsWidget other)
    {
        var (mine, his) = (Node.Rect!.Box, other.Node.Rect!.Box);
        return Vector2.Distance(MiddleOf(mine), MiddleOf(his)) < (mine.Width + his.Width) / 2;
    }

    protected override void OnPointerDown(Pointer p)
    {
        if (isEditable) Taken?.Invoke(this);
    }

    protected override void OnDrag(Pointer p)
    {
        if (!isEditable) return;
        Node.Rect!.Position += p.Delta;
        ClampToWindow();
    }

    protected override void OnDragEnd(Pointer p)
    {
        if (!isEditable) return;
        Save();
        Dropped?.Invoke(this);
    }

    /// <summary>No part of it leaves the screen.</summary>
    void ClampToWindow()
    {
        var box = Node.Rect!.Box;
        var size = Screen.Size;
        float x = Math.Clamp(box.X, 0, Math.Max(0, size.X - box.Width)), y = Math.Clamp(box.Y, 0, Math.Max(0, size.Y - box.Height));
        Node.Rect.Position += new Vector2(x - box.X, y - box.Y);
    }

    static Vector2 MiddleOf(Box box) => new(box.X + box.Width / 2, box.Y + box.Height / 2);

    static float ToFloat(object? number) => number is IConvertible value ? Convert.ToSingle(value, System.Globalization.CultureInfo.InvariantCulture) : 0;
}
