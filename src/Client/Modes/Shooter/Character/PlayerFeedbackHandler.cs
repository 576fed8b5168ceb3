using Protocol.Rooms;

namespace Client;

/// <summary>What fire, shocks and whirlwinds do to somebody for a while: seen on him, and a whirlwind holds him.</summary>
public sealed class PlayerFeedbackHandler : ActorCompListener
{
    [Field] Particles fireDamageOverTime = null!;
    [Field] Particles shockDamageOverTime = null!;
    [Field] Particles tornadoDamageOverTime = null!;

    PWInputController playerInputController = null!;

    protected override void OnCreated() => playerInputController = Node.Get<PWInputController>()!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        StopAllFeedbacks();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.ActorId != playerInputController.playerID) return;
        if (e.CompAdded is { Type: Types.TIMER, Id: Ids.RESPAWN_TIMER }) StopAllFeedbacks();
        else if (EffectOf(e.CompAdded.Type, e.CompAdded.Id) is { } effect) Start(effect);
        if (e.CompAdded.Type == Types.TORNADO_FREEZE) SetPlayerMovementSpeed(GameSettingsManager.ConfigDetails.FreezeSpeedMultiplier);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId != playerInputController.playerID || e.CompRemoved.Type == Types.POISON) return;
        EffectOf(e.CompRemoved.Type, e.CompRemoved.Id)?.Stop();
        if (e.CompRemoved.Type == Types.TORNADO_FREEZE) SetPlayerMovementSpeed(1);
    }

    Particles? EffectOf(string type, string? id) => type switch
    {
        Types.RECURRENT_TIMER or Types.POISON => fireDamageOverTime,
        Types.TORNADO_FREEZE => tornadoDamageOverTime,
        Types.TIMER => id switch
        {
            Ids.FIRE_TIMER or Ids.MOLLY_DAMAGE_TIMER => fireDamageOverTime,
            Ids.SHOCK_TIMER => shockDamageOverTime,
            _ => null,
        },
        _ => null,
    };

    static void Start(Particles effect)
    {
        if (effect.Node.Active) effect.Play();
        else effect.Node.Active = true;
    }

    void StopAllFeedbacks()
    {
        foreach (var effect in new[] { fireDamageOverTime, shockDamageOverTime, tornadoDamageOverTime }) effect.Stop();
    }

    void SetPlayerMovementSpeed(float speedMultiplier) => playerInputController.Walking.SpeedMultiplier = speedMultiplier;
}
