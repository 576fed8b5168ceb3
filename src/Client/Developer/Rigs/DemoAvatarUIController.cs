namespace Client;

/// <summary>The lists, labels and buttons beside a skeleton.</summary>
public sealed class DemoAvatarUIController : Component
{
    [Field] public DropDown SkeletonList = null!;
    [Field] public DropDown SkinList = null!;
    [Field] public DropDown AnimationList = null!;
    [Field] public Label animationCount = null!;
    [Field] public Label slotCount = null!;
    [Field] public Label mSlotNames = null!;
    [Field] public Label currentAnimationName = null!;
    [Field] public Label currentAnimationNumber = null!;
    [Field] public Label currentAnimationDuration = null!;

    /// <summary>Buttons that are disabled while they have nothing to do.</summary>
    [Field] public Button mWearAll = null!, mStop = null!, mDye = null!;
}
