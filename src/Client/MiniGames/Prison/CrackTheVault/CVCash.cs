using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>The loot from the vault.</summary>
public sealed class CVCash : DraggableItem
{
    const float kReturnTime = 0.2f;

    public Action? Picked { get; set; }

    /// <summary>Called when the loot is dropped outside the bag.</summary>
    public Action? Missed { get; set; }

    protected override void PickedUp() => Picked?.Invoke();

    protected override void Released(Pointer p)
    {
        // A drop into the bag never gets here: it hides the loot, which ends the drag.
        GoBack(kReturnTime);
        Missed?.Invoke();
    }
}
