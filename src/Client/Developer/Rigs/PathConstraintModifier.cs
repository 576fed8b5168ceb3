namespace Client;

/// <summary>Lets sliders change how the bones of a skeleton follow a path. The skeleton is on the same node.</summary>
public sealed class PathConstraintModifier : Component
{
    [Field] string pathConstraintName = "";
    [Field] Slider? PositionSlider;
    [Field] Slider? SpacingSlider;
    [Field] Slider? RotateMixSlider;
    [Field] Slider? TranslateMixSlider;

    protected override void OnFirstFrame()
    {
        if (pathConstraintName.Length == 0 || Node.Get<Skeleton>()?.Path(pathConstraintName) is not { } path) return;
        Bind(PositionSlider, path.Position, value => path.Position = value);
        Bind(SpacingSlider, path.Spacing, value => path.Spacing = value);
        Bind(RotateMixSlider, path.RotateMix, value => path.RotateMix = value);
        Bind(TranslateMixSlider, path.TranslateMix, value => path.TranslateMix = value);
    }

    static void Bind(Slider? slider, float current, Action<float> set)
    {
        slider?.SetSilently(current);
        slider?.Changed += set;
    }
}
