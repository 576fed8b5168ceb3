/*
 * Lets a log be dragged to the fire, where FPFireManager burns it; a log released unburnt goes
 * back.
 */
namespace QZ_MiniTasks.Fireplace;

/// <summary>A log for the fire.</summary>
public sealed class FPLogs : DraggableItem
{
    public bool isBurnt { get; private set; }

    public void Burn()
    {
        // Makes FPFireManager ignore further drops of this log, and Released leave it where it is.
        isBurnt = true;
        Node.Active = false;
    }

    protected override void PickedUp() => Node.GetAbove<FPGameManager>()!.PlayPicked();

    protected override void Released(Pointer p)
    {
        if (!isBurnt) GoBack();
    }
}
