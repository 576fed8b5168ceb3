namespace Client;

/// <summary>The ring that shows the range of the auto aim.</summary>
public sealed class WeaponAutoAimRangeView : Component
{
    [Field] Node autoAimRange = null!;
    /// <summary>Scale at which the ring has a radius of one unit.</summary>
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

    /// <summary>Keeps the size of the ring when the character grows: a giant aims no farther.</summary>
    public void UpdateRangeViewScale(Vector2 parentScale) => autoAimRange.Scale = new Vector2(currentScale) / parentScale;

    protected override void OnCreated() => Initialisation();
}
