/*
 * Turns area damage that the room reports into effects on the ground. OnActorCompAdded and
 * OnActorCompRemoved raise MMAreaDamageEvent, and OnMMEvent, subscribed only while the component
 * is enabled, starts or stops the effect. Running effects are kept in activeAreaDamageFeedbacks,
 * so an end event must carry the same id and type as its start event.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows the burning ground and the tornados that some super weapons leave.</summary>
public sealed class AreaDamageFeedbackHandler : ActorCompListener
{
    const float kGrowTime = 0.25f;

    [Field] List<AreaDamageFeedback> areaDamageFeedbacks = [];

    /// <summary>
    /// The key is the type followed by the id, for example MOLLY7 for id 7, so burning ground and a
    /// tornado with the same id don't replace each other.
    /// </summary>
    readonly Dictionary<string, Node> activeAreaDamageFeedbacks = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Bus<MMAreaDamageEvent>.Raised += OnMMEvent;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Bus<MMAreaDamageEvent>.Raised -= OnMMEvent;
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Data is AreaDamage area) MMAreaDamageEvent.Trigger(e.CompAdded.Id ?? "", area, TypeOf(area), isActive: true);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.CompRemoved.Data is AreaDamage area) MMAreaDamageEvent.Trigger(e.CompRemoved.Id ?? "", areaDamage: null, TypeOf(area), isActive: false);
    }

    /// <summary>
    /// Each area that isn't a MollyAreaDamage counts as a tornado, so a further kind of area needs
    /// its own case here.
    /// </summary>
    static AreaDamageType TypeOf(AreaDamage area) => area is MollyAreaDamage ? AreaDamageType.MOLLY : AreaDamageType.TORNADO;

    /// <summary>
    /// An area without a killer counts as friendly.
    /// </summary>
    static bool IsEnemyAreaDamage(string? killerId) =>
        !string.IsNullOrEmpty(killerId) && !GameManager.GetInstance().GameData.State.GetActorPlayer(killerId).IsInMySquad();

    /// <summary>
    /// Called when burning ground or a tornado appears or disappears. In a room, this class raises the event itself; in offline scenes,
    /// <see cref="OfflinePatch"/> does.
    /// </summary>
    void OnMMEvent(MMAreaDamageEvent areaEvent)
    {
        if (areaEvent.IsActive) SetupAreaDamageFX(areaEvent.Id, areaEvent.AreaDamage, areaEvent.DamageType);
        else StopAreaDamageFX(areaEvent.Id, areaEvent.DamageType);
    }

    void SetupAreaDamageFX(string id, AreaDamage? area, AreaDamageType type)
    {
        // Otherwise an area that is reported twice would never disappear.
        StopAreaDamageFX(id, type);
        // Nothing is stored in these cases, so the later stop finds no entry and does nothing.
        if (area is null || GetDamageFeedback(type, IsEnemyAreaDamage(area.KillerId)) is not { } effect) return;
        activeAreaDamageFeedbacks[$"{type}{id}"] = effect;
        float radius = Thousandths.ToUnits(area.Scale);
        effect.WorldPosition = new(Thousandths.ToUnits(area.X), Thousandths.ToUnits(area.Y));
        effect.Scale = Vector2.Zero;
        effect.Active = true;
        effect.ScaleTo(radius, radius, kGrowTime).With(Ease.OutBack);
    }

    void StopAreaDamageFX(string id, AreaDamageType type)
    {
        // The entry goes at once, but the node stays active until it has shrunk to nothing. A
        // second stop for the same area has no effect.
        if (activeAreaDamageFeedbacks.Remove($"{type}{id}", out var effect)) effect.ScaleTo(0, 0, kGrowTime).OnEnd(() => effect.Active = false);
    }

    Node? GetDamageFeedback(AreaDamageType areaType, bool isEnemy)
    {
        if (areaDamageFeedbacks.Find(entry => entry.damageType == areaType) is { } found) return found.damageFeedbackContainer.GetFeedback(isEnemy);
        Log.Once($"No DamageFeedback found for area type {areaType}");
        return null;
    }
}
