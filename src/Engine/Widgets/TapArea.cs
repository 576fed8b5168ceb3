namespace Engine;

/// <summary>Reports taps on a graphic that is not a widget.</summary>
sealed class TapArea : Component
{
    internal Action? Tapped { get; set; }

    protected override void OnPointerClick(Pointer p) => Safely.Call(Tapped);
}
