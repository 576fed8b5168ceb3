using System.Numerics;

namespace Engine;

/// <summary>
/// Gives the interface below it a drawing order of its own, or places it in the world. Of the canvases on the screen, the one enabled first decides the scale.
/// </summary>
public class Canvas : Component
{
    Vector2 mReference = new(1920, 1080);
    ScaleMode mMode;
    float mMatch;
    bool mInWorld;

    /// <summary>Drawing order; a canvas with a greater one lies on top. Null for the order of the canvas that contains this one.</summary>
    public int? Order { get; set; }

    public bool InWorld { get => mInWorld; set { mInWorld = value; Node?.PlaceChanged(); } }
    public Vector2 Reference { get => mReference; set { mReference = value; Screen.Refresh(); } }
    public ScaleMode Mode { get => mMode; set { mMode = value; Screen.Refresh(); } }

    /// <summary>For <see cref="ScaleMode.Match"/>: 0 fits the width of the window, 1 its height.</summary>
    public float Match { get => mMatch; set { mMatch = value; Screen.Refresh(); } }

    protected override void OnEnabled() => Screen.Use(this);

    protected override void OnDisabled() => Screen.Leave(this);
}
