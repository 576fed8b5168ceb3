using Protocol.Rooms;

namespace Client;

/// <summary>Tells for a moment which of my mates is out.</summary>
public sealed class SquadEliminateUpdateManager : Component
{
    const int MaxShownCount = 4;
    const float kLater = 2, kGap = 48;

    [Field] SquadEliminatedUpdates update = null!;

    readonly HashSet<int> mTaken = [];

    public static SquadEliminateUpdateManager? Instance { get; private set; }

    int CurrentShowCount => mTaken.Count;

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
        int place = Enumerable.Range(0, MaxShownCount).First(mTaken.Add);
        var entry = update.Node.Copy().Get<SquadEliminatedUpdates>()!;
        entry.Node.Active = true;
        entry.Rect.Position -= new Vector2(0, kGap * place);
        entry.Initialize($"<color=#{PartyMessages.LightCode(squadId)}>{Label.Escape(name)}</color> {QZ_UI_Screen_Strings.ELIMINATED}!",
            DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.TeamIcon, () => mTaken.Remove(place));
    }
}
