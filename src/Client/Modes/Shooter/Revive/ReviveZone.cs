using Protocol.Rooms;

namespace Client;

/// <summary>The ring around a player who is down. A squad mate must stay in it to revive them.</summary>
public sealed class ReviveZone : ButtonZone
{
    [Field] Node visuals = null!;

    public string VictimId { get; private set; } = "";

    public void SetVictimId(string id) => VictimId = id;

    public override void EnableZone()
    {
        base.EnableZone();
        float reach = (float)MatchRules.Of<RoyaleRules>().Down.ReviveDistance;
        Node.Get<CircleCollider>()!.Radius = reach;
        visuals.Scale = new(reach);
        visuals.Active = GameManager.GetInstance().GameData.State.GetActorPlayer(VictimId).IsInMySquad();
    }

    public override void DisableZone()
    {
        Close();
        visuals.Active = false;
    }

    /// <summary>Disables the zone because a revival has begun. The ring stays visible, to show how near the helper must stay.</summary>
    public void Close() => base.DisableZone();

    public override bool CheckConditions(Collider collider) => ReviverOf(collider) is { AbilityAuthorized: true } reviver && reviver.AreAllies(VictimId);

    public override void TriggerEnter(Collider collider)
    {
        base.TriggerEnter(collider);
        if (ReviverOf(collider) is not { } reviver) return;
        reviver.RegisterReviveZone(this);
        if (reviver.CanShowPrompt) ShowRevivePrompt(reviver);
    }

    public override void TriggerExit(Collider collider)
    {
        base.TriggerExit(collider);
        ReviverOf(collider)?.UnregisterReviveZone(this);
    }

    public static void ShowRevivePrompt(CharacterReviverAbility reviver) => ReviveButtonPrompt.Open(reviver);

    public static void HideRevivePrompt() => RevivePrompts.Toggle(ScreenId.ReviveButtonPromptID, show: false);

    static CharacterReviverAbility? ReviverOf(Collider collider) => collider.IsAlive() ? collider.Node.Get<CharacterReviverAbility>() : null;
}
