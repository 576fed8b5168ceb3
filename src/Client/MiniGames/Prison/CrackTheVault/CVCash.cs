using QZ_MiniTasks;

namespace JB_MiniTasks.CrackTheVault;

/// <summary>What was behind all those dials.</summary>
public sealed class CVCash : DraggableItem
{
    public Action? Picked { get; set; }

    protected override void PickedUp() => Picked?.Invoke();

    protected override void Released(Pointer p) => GoBack();
}
