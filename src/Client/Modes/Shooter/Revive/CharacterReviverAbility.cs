using Protocol.Rooms;

namespace Client;

/// <summary>Lets a character revive squad mates who are down.</summary>
public sealed class CharacterReviverAbility : ButtonUser
{
    const float kRequestInterval = 0.7f;
    const string kKey = "F";

    readonly List<ReviveZone> ReviveZones = [];
    double mNextRequest;

    /// <summary>True while the prompt is closed because the player can't help at the moment. It is opened again afterwards.</summary>
    bool mMustReopenPrompt;

    public bool IsInReviveZone => ReviveZones.Count > 0;
    public bool CanShowPrompt => player.IsMe();
    public override bool AbilityAuthorized => base.AbilityAuthorized && Character.Condition == CharacterCondition.Normal && player.IsPlayedHere();

    static GameManager Game => GameManager.GetInstance();
    Actor? player => Game.GameData.State.GetActorPlayer(Character.PlayerId);

    public void RegisterReviveZone(ReviveZone zone)
    {
        if (!ReviveZones.Contains(zone)) ReviveZones.Add(zone);
        // The zone opens the prompt itself.
        mMustReopenPrompt = false;
    }

    public void UnregisterReviveZone(ReviveZone zone)
    {
        ReviveZones.Remove(zone);
        CheckAndHideRevivePrompt();
    }

    public void CheckAndHideRevivePrompt()
    {
        bool canRevive = IsInReviveZone && AbilityAuthorized;
        if (CanShowPrompt && !canRevive) ReviveZone.HideRevivePrompt();
    }

    public bool AreAllies(string playerId) => playerId != Character.PlayerId && player.ArePlayerAllies(Game.GameData.State.GetActorPlayer(playerId));

    public void OnReviveButtonPressed() => ButtonActivation();

    public override void ButtonActivation()
    {
        if (!AbilityAuthorized || !IsInReviveZone || Clock.Now < mNextRequest) return;
        mNextRequest = Clock.Now + kRequestInterval;
        foreach (var zone in ReviveZones)
        {
            // Only counts the use of the zone. The request revives the player.
            zone.TriggerButtonAction();
            SendReviveAction(zone.VictimId);
        }
    }

    public void SendReviveAction(string victimId)
    {
        // A bot must be named as the helper. Without an id, the room takes the local player as the helper.
        string? helperId = player.IsBot() ? Character.PlayerId : null;
        Game.SFS.SendRevivePlayerAction(victimId, helperId);
    }

    public override void HandleInput()
    {
        bool isMyCharacter = Character.Input is not null;
        if (IsInReviveZone && isMyCharacter && GameKeys.WentDown(kKey)) ButtonActivation();
    }

    /// <summary>Hides the prompt while the player can't help, and shows it again afterwards.</summary>
    public override void ProcessAbility()
    {
        if (!IsInReviveZone) return;
        CheckAndHideRevivePrompt();
        if (mMustReopenPrompt && AbilityAuthorized && CanShowPrompt) ReviveZone.ShowRevivePrompt(this);
        mMustReopenPrompt = !AbilityAuthorized;
    }

    public override void ResetAbility() => ReviveZones.Clear();

    /// <summary>Closes the prompt. The match may end while it is open.</summary>
    protected override void OnDisabled()
    {
        if (IsInReviveZone && CanShowPrompt) ReviveZone.HideRevivePrompt();
    }
}
