using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the games of Pool Party. Follows the stages of the game's status, also if the client joins in the middle.</summary>
public abstract class PartyStage : GameStateActorListener
{
    /// <summary>Players whose elimination has been shown. The room may report it more than once.</summary>
    readonly HashSet<string> listShockActorIds = [];
    string mShown = "";
    int mRound;

    /// <summary>The game whose arena is shown.</summary>
    public static PartyStage? Current { get; private set; }

    protected abstract string StatusId { get; }

    /// <summary>Number of the round. The stages repeat in each one.</summary>
    protected abstract int Round { get; }

    /// <summary>True if the figure of a player who leaves stays until the round is over.</summary>
    public virtual bool KeepsFigures => false;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Current = this;
        mShown = "";
        listShockActorIds.Clear();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (Current == this) Current = null;
    }

    public abstract Vector2 GetSpawnPos(Actor player);

    /// <summary>Points that a squad has earned in this round, but that aren't part of its score in the room yet.</summary>
    public virtual int EarnedBy(string squadId) => 0;

    /// <summary>Called shortly before the first stage, after the rules if they were shown.</summary>
    public virtual void ReadyToGo()
    {
    }

    /// <param name="isLive">True if the stage has just begun; false if the client joins it late.</param>
    protected abstract void Show(string stage, bool isLive);

    protected virtual void OnEliminated(Actor player)
    {
    }

    /// <summary>Called when an eliminated player may play again.</summary>
    protected virtual void OnPlayerReturned(Actor player)
    {
    }

    protected virtual void OnPlayerChanged(Actor player, Comp comp)
    {
    }

    /// <summary>Plays the game for the local player. The autopilot calls this in each frame.</summary>
    public virtual void PlayForMe(DPGPlayerController me)
    {
    }

    /// <summary>Called when the client catches up with the room. The local player may have been eliminated in the meantime.</summary>
    protected virtual void CatchUp()
    {
    }

    /// <summary>Shows the current stage after an interruption, or if the player joins late.</summary>
    public void InitUIAsPerCurrentMiniGameStatus()
    {
        string stage = PartyRoom.StatusOf(StatusId);
        if (PartyRoom.PartyStatus != Statuses.DPG_IN_MINIGAME || stage.Length == 0) return;
        CatchUp();
        // Players who have returned in the meantime can be eliminated again.
        listShockActorIds.RemoveWhere(id => !PartyRoom.Find(id).IsEleminated());
        if (stage == mShown && Round == mRound) return;
        mShown = stage;
        mRound = Round;
        Show(stage, isLive: false);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e) => OnCompChanged(e.Actor, e.CompUpdated);

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e) => OnCompChanged(PartyRoom.State.FindOne(e.ActorType, e.ActorId), e.CompAdded);

    void OnCompChanged(Actor? actor, Comp comp)
    {
        if (actor is null) return;
        if (comp is { Type: Types.STATUS, Data: Status status } && comp.Id == StatusId)
        {
            mShown = status.CurrentStatus;
            mRound = Round;
            Show(mShown, isLive: true);
        }
        else if (comp.Type == Types.ELIMINATED)
        {
            if (actor.IsEleminated()) ShowElimination(actor);
            else OnReturned(actor);
        }
        else if (actor.Type == Types.PLAYER) OnPlayerChanged(actor, comp);
    }

    void ShowElimination(Actor player)
    {
        // Players who have left may have no figure any more on which the elimination could be shown.
        if (PartyRoom.FigureOf(player.Id) is null) return;
        bool isNew = listShockActorIds.Add(player.Id);
        if (isNew) OnEliminated(player);
    }

    void OnReturned(Actor player)
    {
        var portrait = SquadPlayerStatusManager.Instance?.listSquads.GetValueOrDefault(player.Id);
        portrait?.ReSetSquadAvatar();
        bool wasOut = listShockActorIds.Remove(player.Id);
        if (wasOut) OnPlayerReturned(player);
    }

    /// <summary>The player's own spawn point among those of their squad.</summary>
    /// <param name="group">Name of the spawn points on the map, without the number of the squad.</param>
    public static Vector2 SpotOf(MapView map, string group, Actor player)
    {
        string? squadId = player.PlayerIds()?.SquadId;
        int squad = Array.IndexOf(sSquadIds, squadId) + 1;
        var spots = map.Layout?.Spawns.GetValueOrDefault($"{group}{squad}") ?? [];
        return spots.Length == 0 ? default : spots[MemberOf(player) % spots.Length];
    }

    static readonly string[] sSquadIds = [.. DPGUIColorInfoHandler.Instance.m_teamColorInfo.Select(team => team.TeamId)];

    /// <summary>Indices of the players in their squads. The keys consist of the ids of match and player.</summary>
    static readonly Dictionary<string, int> sMemberIndices = [];

    /// <summary>Index of a player in their squad. It is kept for the match, so that nobody's spawn point changes when others leave.</summary>
    static int MemberOf(Actor player)
    {
        string match = PartyRoom.State.GeneralSettings()?.MatchId ?? "";
        string key = match + player.Id;
        if (!sMemberIndices.ContainsKey(key)) NoteMembers(match);
        return sMemberIndices.GetValueOrDefault(key);
    }

    /// <summary>Notes the indices of all players who have none yet, and forgets those of earlier matches.</summary>
    static void NoteMembers(string match)
    {
        bool isNewMatch = !sMemberIndices.Keys.Any(known => known.StartsWith(match, StringComparison.Ordinal));
        if (isNewMatch) sMemberIndices.Clear();
        foreach (string squad in PartyRoom.Party?.SquadIds ?? [])
            foreach (var (index, id) in (PartyRoom.SquadOf(squad)?.Players ?? []).Index()) sMemberIndices.TryAdd(match + id, index);
    }
}
