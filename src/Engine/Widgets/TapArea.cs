namespace Engine;

/// <summary>Hears taps on a graphic that is no widget.</summary>
sealed class TapArea : Component
{
    internal Action? Tapped { get; set; }

    protected override void OnPointerClick(Pointer p) => Safely.Call(Tapped);
}
