using Protocol.Rooms;

namespace Client;

/// <summary>Helps friends up who are down.</summary>
public sealed class CharacterReviverAbility : ButtonUser
{
    const float kAsksAgain = 0.7f;
    const string kKey = "F";

    readonly List<ReviveZone> ReviveZones = [];
    float mNextAsk;

    static GameManager Game => GameManager.GetInstance();

    Actor? Player => Game.GameData.State.GetActorPlayer(Character.PlayerId);
    public bool IsInReviveZone => ReviveZones.Count > 0;

    public void RegisterReviveZone(ReviveZone zone)
    {
        if (!ReviveZones.Contains(zone)) ReviveZones.Add(zone);
        if (!Player.IsMe()) return;
        var data = new PopUp.Data(1);
        data.Add("reviver", this);
        UIManager.Instance.QueuePush(ScreenId.ReviveButtonPromptID, data);
    }

    public void UnregisterReviveZone(ReviveZone zone)
    {
        ReviveZones.Remove(zone);
        if (ReviveZones.Count == 0 && Player.IsMe() && UIManager.Instance.GetScreen(ScreenId.ReviveButtonPromptID) is not null) UIManager.Instance.CloseScreen(ScreenId.ReviveButtonPromptID, false);
    }

    public bool AreAllies(string playerId) =>
        playerId != Character.PlayerId && Player.ArePlayerAllies(Game.GameData.State.GetActorPlayer(playerId)) && !Player.IsDown();

    public void OnReviveButtonPressed() => ButtonActivation();

    public override void ButtonActivation()
    {
        if (!AbilityAuthorized || Clock.Now < mNextAsk || ReviveZones.Find(zone => zone.Activable) is not { } near) return;
        mNextAsk = Clock.Now + kAsksAgain;
        SendReviveAction(near.VictimId);
    }

    public void SendReviveAction(string victimId)
    {
        if (Player is { } me && (me.IsMe() || me.IsMyBot())) Game.SFS.SendRevivePlayerAction(victimId, me.IsBot() ? me.Id : null);
    }

    public override void HandleInput()
    {
        if (IsInReviveZone && Character.Input is not null && Keys.WentDown(kKey)) ButtonActivation();
    }

    public override void ResetAbility() => ReviveZones.Clear();
}
