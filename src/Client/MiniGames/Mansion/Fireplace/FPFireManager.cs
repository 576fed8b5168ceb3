namespace QZ_MiniTasks.Fireplace;

/// <summary>The opening of the fireplace, into which the logs are dropped.</summary>
public sealed class FPFireManager : Component
{
    protected override void OnDrop(Pointer p)
    {
        if (p.Dragged?.Get<FPLogs>() is not { isBurnt: false } log) return;
        log.Burn();
        Node.GetAbove<FPGameManager>()!.WoodenLogDropped();
    }
}
