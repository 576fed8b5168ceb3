using Protocol.Rooms;

namespace Client;

/// <summary>Tells for a moment which of my mates is out.</summary>
public sealed class SquadEliminateUpdateManager : Component
{
    const int MaxShownCount = 4;
    const float kLater = 2, kGap = 66;

    [Field] SquadEliminatedUpdates update = null!;

    int CurrentShowCount;

    public static SquadEliminateUpdateManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        update.Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void ShowStatus(Actor player) => Schedule(() => Announce(player.Avatar()?.DisplayName ?? "", player.PlayerIds()?.SquadId ?? ""), kLater);

    void Announce(string name, string squadId)
    {
        if (CurrentShowCount >= MaxShownCount) return;
        var entry = update.Node.Copy().Get<SquadEliminatedUpdates>()!;
        entry.Node.Active = true;
        entry.Rect.Position -= new Vector2(0, kGap * CurrentShowCount++);
        entry.Initialize($"<color=#{PartyMessages.LightCode(squadId)}>{Label.Escape(name)}</color> {QZ_UI_Screen_Strings.ELIMINATED}!",
            DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.TeamIcon, () => CurrentShowCount--);
    }
}
