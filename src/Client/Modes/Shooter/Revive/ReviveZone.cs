namespace Client;

/// <summary>The ring round somebody who is down: a friend who stays in it helps him up.</summary>
public sealed class ReviveZone : ButtonZone
{
    public string VictimId { get; private set; } = "";

    public void SetVictimId(string id) => VictimId = id;

    public override bool CheckConditions(Collider collider) =>
        collider.Node.GetAbove<Character>()?.FindAbility<CharacterReviverAbility>() is { } reviver && reviver.AreAllies(VictimId);

    public override void TriggerEnter(Collider collider)
    {
        base.TriggerEnter(collider);
        collider.Node.GetAbove<Character>()?.FindAbility<CharacterReviverAbility>()?.RegisterReviveZone(this);
    }

    public override void TriggerExit(Collider collider)
    {
        base.TriggerExit(collider);
        collider.Node.GetAbove<Character>()?.FindAbility<CharacterReviverAbility>()?.UnregisterReviveZone(this);
    }
}
