using Protocol.Rooms;

namespace Client;

/// <summary>Shows the burning and whirling patches that some super weapons leave.</summary>
public sealed class AreaDamageFeedbackHandler : GameStateActorListener
{
    [Field] Template mFire = null!;
    [Field] Template mWhirl = null!;

    readonly Dictionary<string, Node> mPatches = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Data is not AreaDamage area || mPatches.ContainsKey(KeyOf(e.CompAdded))) return;
        var patch = mPatches[KeyOf(e.CompAdded)] = (area is MollyAreaDamage ? mFire : mWhirl).Make(Node);
        patch.WorldPosition = new Vector2(area.X, area.Y) / 1000;
        float radius = area.Scale / 1000f;
        patch.Scale = Vector2.Zero;
        patch.ScaleTo(radius, radius, 0.25f).With(Ease.OutBack);
    }

    void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (!mPatches.Remove(KeyOf(e.CompRemoved), out var patch) || !patch.IsAlive()) return;
        patch.ScaleTo(0, 0, 0.25f);
        patch.Destroy(0.3f);
    }

    static string KeyOf(Comp comp) => $"{comp.Type}/{comp.Id}";
}
