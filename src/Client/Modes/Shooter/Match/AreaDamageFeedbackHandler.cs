using Protocol.Rooms;

namespace Client;

/// <summary>Shows the burning and whirling patches that some super weapons leave.</summary>
public sealed class AreaDamageFeedbackHandler : ActorCompListener
{
    const float kGrows = 0.25f;

    [Field] List<AreaDamageFeedback> areaDamageFeedbacks = [];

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
        if (e.CompAdded.Data is AreaDamage area) MMAreaDamageEvent.Trigger(e.CompAdded.Id ?? "", area, TypeOf(area), true);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.CompRemoved.Data is AreaDamage area) MMAreaDamageEvent.Trigger(e.CompRemoved.Id ?? "", null, TypeOf(area), false);
    }

    static AreaDamageType TypeOf(AreaDamage area) => area is MollyAreaDamage ? AreaDamageType.MOLLY : AreaDamageType.TORNADO;

    static bool IsEnemyAreaDamage(string? killerId) =>
        !string.IsNullOrEmpty(killerId) && !GameManager.GetInstance().GameData.State.GetActorPlayer(killerId).IsInMySquad();

    void OnMMEvent(MMAreaDamageEvent told)
    {
        if (told.IsActive) SetupAreaDamageFX(told.Id, told.AreaDamage, told.DamageType);
        else StopAreaDamageFX(told.Id, told.DamageType);
    }

    void SetupAreaDamageFX(string id, AreaDamage? area, AreaDamageType type)
    {
        // a patch that is told twice would burn for ever
        StopAreaDamageFX(id, type);
        if (area is null || GetDamageFeedback(type, IsEnemyAreaDamage(area.KillerId)) is not { } patch) return;
        activeAreaDamageFeedbacks[$"{type}{id}"] = patch;
        float radius = area.Scale / 1000f;
        patch.WorldPosition = new Vector2(area.X, area.Y) / 1000;
        patch.Scale = Vector2.Zero;
        patch.Active = true;
        patch.ScaleTo(radius, radius, kGrows).With(Ease.OutBack);
    }

    void StopAreaDamageFX(string id, AreaDamageType type)
    {
        if (activeAreaDamageFeedbacks.Remove($"{type}{id}", out var patch)) patch.ScaleTo(0, 0, kGrows).OnEnd(() => patch.Active = false);
    }

    Node? GetDamageFeedback(AreaDamageType areaType, bool isEnemy)
    {
        if (areaDamageFeedbacks.Find(entry => entry.damageType == areaType) is { } found) return found.damageFeedbackContainer.GetFeedback(isEnemy);
        Log.Once($"No DamageFeedback found for area type {areaType}");
        return null;
    }
}
