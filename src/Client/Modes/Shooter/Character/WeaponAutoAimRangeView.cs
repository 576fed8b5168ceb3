namespace Client;

/// <summary>The ring within which auto aim finds somebody.</summary>
public sealed class WeaponAutoAimRangeView : Component
{
    [Field] Node autoAimRange = null!;
    /// <summary>The scale of a ring with a radius of one unit.</summary>
    [Field] float scaleFactor = 1;
    float currentScale;

    public void Initialisation() => ToggleVisibility(false);

    public void ToggleVisibility(bool shown) => autoAimRange.Active = shown;

    public void DrawRangeVisuals(float radius, bool show)
    {
        currentScale = radius * scaleFactor;
        UpdateRangeViewScale(Node.WorldScale);
        ToggleVisibility(show);
    }

    /// <summary>A giant sees no farther.</summary>
    public void UpdateRangeViewScale(Vector2 parentScale) => autoAimRange.Scale = new Vector2(currentScale) / parentScale;

    protected override void OnCreated() => Initialisation();
}
