using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>What was behind all those dials.</summary>
public sealed class CVCash : DraggableItem
{
    const float kReturn = 0.2f;

    public Action? Picked { get; set; }

    /// <summary>Let go beside the bag.</summary>
    public Action? Missed { get; set; }

    protected override void PickedUp() => Picked?.Invoke();

    protected override void Released(Pointer p)
    {
        GoBack(kReturn);
        Missed?.Invoke();
    }
}
