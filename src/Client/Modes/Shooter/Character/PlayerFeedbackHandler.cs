using Protocol.Rooms;

namespace Client;

/// <summary>Shows the effects that fire, shocks and tornados have on a character. A tornado also slows it down.</summary>
public sealed class PlayerFeedbackHandler : ActorCompListener
{
    [Field] Particles fireDamageOverTime = null!;
    [Field] Particles shockDamageOverTime = null!;
    [Field] Particles mollyDamageOverTime = null!;
    [Field] Particles tornadoDamageOverTime = null!;

    Dictionary<string, Particles> feedbacksDictionary = [];
    PWInputController playerInputController = null!;

    protected override void OnCreated()
    {
        playerInputController = Node.Get<PWInputController>()!;
        feedbacksDictionary = new()
        {
            [Ids.FIRE_TIMER] = fireDamageOverTime,
            [Ids.SHOCK_TIMER] = shockDamageOverTime,
            [Ids.MOLLY_DAMAGE_TIMER] = mollyDamageOverTime,
            [Types.TORNADO_FREEZE] = tornadoDamageOverTime,
        };
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        StopAllFeedbacks();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        StopAllFeedbacks();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.ActorId != playerInputController.playerID) return;
        if (e.CompAdded is { Type: Types.TIMER, Id: Ids.RESPAWN_TIMER }) StopAllFeedbacks();
        StartFeedback(FeedbackOf(e.CompAdded));
        if (e.CompAdded.Type == Types.TORNADO_FREEZE) SetPlayerMovementSpeed(GameSettingsManager.ConfigDetails.FreezeSpeedMultiplier);
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.actorId != playerInputController.playerID) return;
        // Poison and burning ground show the same effect. It goes on while the character stands on burning ground.
        if (e.CompRemoved.Type == Types.POISON && HasRecurrentTimer()) return;
        StopFeedback(FeedbackOf(e.CompRemoved));
        if (e.CompRemoved.Type == Types.TORNADO_FREEZE) EndSlowdown();
    }

    bool HasRecurrentTimer() => playerInputController.Player?.Comps.GetValueOrDefault(Types.RECURRENT_TIMER) is { Count: > 0 };

    /// <summary>
    /// Key of the component's effect in <see cref="feedbacksDictionary"/>; empty if it has none. Fighters get a recurrent timer while they stand on burning
    /// ground.
    /// </summary>
    static string FeedbackOf(Comp comp) => comp.Type switch
    {
        Types.RECURRENT_TIMER or Types.POISON => Ids.MOLLY_DAMAGE_TIMER,
        Types.TORNADO_FREEZE => Types.TORNADO_FREEZE,
        Types.TIMER => comp.Id ?? "",
        _ => "",
    };

    void StartFeedback(string feedbackId)
    {
        if (!feedbacksDictionary.TryGetValue(feedbackId, out var effect)) return;
        // An effect also starts when its node is activated.
        if (effect.Node.Active) effect.Play();
        else effect.Node.Active = true;
    }

    void StopFeedback(string feedbackId) => feedbacksDictionary.GetValueOrDefault(feedbackId)?.Stop();

    void StopAllFeedbacks()
    {
        foreach (var effect in feedbacksDictionary.Values) effect.Stop();
    }

    /// <summary>Ends the effect of a tornado on the speed. A character who is down gets its crawling speed.</summary>
    void EndSlowdown()
    {
        var figure = playerInputController.Character;
        if (figure.Condition is CharacterCondition.Down or CharacterCondition.Revive) figure.FindAbility<CharacterRevivableAbility>()?.ModifyMovement();
        else SetPlayerMovementSpeed(1);
    }

    void SetPlayerMovementSpeed(float speedMultiplier) => playerInputController.Walking.SpeedMultiplier = speedMultiplier;
}
