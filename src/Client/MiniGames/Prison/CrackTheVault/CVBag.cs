namespace JB_MiniTasks.CrackTheVault;

/// <summary>The bag for the loot.</summary>
public sealed class CVBag : Component
{
    /// <summary>Called when the loot is dropped into the bag.</summary>
    public Action? CallToManager { get; set; }

    protected override void OnDrop(Pointer p)
    {
        if (p.Dragged?.Get<CVCash>() is not null) CallToManager?.Invoke();
    }
}
