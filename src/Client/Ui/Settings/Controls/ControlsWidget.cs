namespace Client;

/// <summary>
/// A control of the match that the player can move and resize. The <see cref="ControlsCustomizationController"/> has an editable copy of it, with the same
/// saved placement.
/// </summary>
public sealed class ControlsWidget : Component
{
    [Field] public string Id { get; set; } = "";
    [Field] public float MinSize { get; set; } = 0.7f;
    [Field] public float MaxSize { get; set; } = 1.4f;
    [Field] bool isEditable;
    [Field] Node? mSelected;

    /// <summary>The default placement, which is that of the template.</summary>
    ControlWidgetData CachedWidet = null!;

    public ControlWidgetData WidgetData { get; private set; } = null!;

    ControlWidgetData CurrentPlacement => new(Id, Rect.Position, Node.Scale.X);

    /// <summary>Called when the player presses an editable control.</summary>
    public Action<ControlsWidget>? OnSelection { get; set; }

    /// <summary>Called when the player has dragged an editable control to another place.</summary>
    public Action<ControlsWidget>? CallBack { get; set; }

    protected override void OnCreated() => CachedWidet = CurrentPlacement;

    protected override void OnEnabled() => Init();

    /// <summary>Applies the saved placement, or the default one.</summary>
    public void Init()
    {
        WidgetData = ReadFromLocalStorage();
        ApplySavedPosition();
    }

    public ControlWidgetData GetDefaultWidgetData() => CachedWidet;

    /// <summary>Returns the saved placement, or the default one if none is saved.</summary>
    public ControlWidgetData ReadFromLocalStorage() =>
        ControlWidgetData.Parse(Id, LocalStorage.Instance.GetStringOrDefault(Id)) ?? GetDefaultWidgetData();

    public void ApplySavedPosition()
    {
        Node.Scale = new(WidgetData.Scale);
        Rect.Position = WidgetData.Position;
    }

    public void SaveWidetDataToLocal(ControlWidgetData data)
    {
        WidgetData = data;
        LocalStorage.Instance.SetString(Id, data.ToJson());
    }

    public void Reset()
    {
        SaveWidetDataToLocal(GetDefaultWidgetData());
        ApplySavedPosition();
    }

    public void OnScalingWidget(float value)
    {
        Node.Scale = new(value);
        ClampToWindow();
        SaveWidetDataToLocal(CurrentPlacement);
    }

    public void Select(bool isSelected)
    {
        if (mSelected != null) mSelected.Active = isSelected;
    }

    /// <summary>Whether two controls overlap. Controls are round, so circles are compared instead of boxes.</summary>
    public bool Overlaps(ControlsWidget other)
    {
        var box = Rect.Box;
        var otherBox = other.Rect.Box;
        return Vector2.Distance(box.Center, otherBox.Center) < (box.Width + otherBox.Width) / 2;
    }

    protected override void OnPointerDown(Pointer p)
    {
        if (isEditable) OnSelection?.Invoke(this);
    }

    protected override void OnDrag(Pointer p)
    {
        if (!isEditable) return;
        Rect.Position += p.Delta;
        ClampToWindow();
    }

    protected override void OnDragEnd(Pointer p)
    {
        if (!isEditable) return;
        SaveWidetDataToLocal(CurrentPlacement);
        CallBack?.Invoke(this);
    }

    /// <summary>Moves the control back if a part of it is outside the screen.</summary>
    void ClampToWindow()
    {
        var box = Rect.Box;
        var size = Screen.Size;
        float x = Math.Clamp(box.X, 0, Math.Max(0, size.X - box.Width));
        float y = Math.Clamp(box.Y, 0, Math.Max(0, size.Y - box.Height));
        Rect.Position += new Vector2(x - box.X, y - box.Y);
    }
}
