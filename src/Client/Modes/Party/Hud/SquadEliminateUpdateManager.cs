/*
 * ShowStatus waits, then Announce copies the inactive template, puts the copy into a free slot and
 * starts its slide. The used slots are the shared state: a slot is taken here and given back by
 * the callback that the message calls at its end.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Shows for a moment which members of the player's squad were eliminated.</summary>
public sealed class SquadEliminateUpdateManager : Component
{
    const int MaxShownCount = 4;
    const float kDelay = 2, kGap = 48;

    [Field] SquadEliminatedUpdates update = null!;

    readonly HashSet<int> mUsedSlots = [];

    public static SquadEliminateUpdateManager? Instance { get; private set; }

    int CurrentShowCount => mUsedSlots.Count;

    protected override void OnCreated()
    {
        Instance = this;
        update.Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>
    /// Name and squad are read when the delay ends, not at the time of the call.
    /// </summary>
    public void ShowStatus(Actor player) => Schedule(() => Announce(player.Avatar()?.DisplayName ?? "", player.PlayerIds()?.SquadId ?? ""), kDelay);

    void Announce(string name, string squadId)
    {
        // A fifth message is dropped, not queued. This also guarantees that First finds a slot.
        if (CurrentShowCount >= MaxShownCount) return;
        // Takes the lowest free slot: with 0 and 2 in use it is 1, which lowers Y by 48.
        int slot = Enumerable.Range(0, MaxShownCount).First(free => !mUsedSlots.Contains(free));
        mUsedSlots.Add(slot);
        var entry = update.Node.Copy().Get<SquadEliminatedUpdates>()!;
        entry.Node.Active = true;
        entry.Rect.Position -= new Vector2(0, kGap * slot);
        string text = $"<color=#{PartyMessages.LightCode(squadId)}>{Label.Escape(name)}</color> {QZ_UI_Screen_Strings.ELIMINATED}!";
        entry.Initialize(text, DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.TeamIcon, () => mUsedSlots.Remove(slot));
    }
}
