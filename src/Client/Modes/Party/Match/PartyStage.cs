using Protocol.Rooms;

namespace Client;

/// <summary>The arena of one game: it follows the stages of its status, whatever part of them it has seen.</summary>
public abstract class PartyStage : GameStateActorListener
{
    /// <summary>Whoever is out goes once, however often the room says it, until he is back.</summary>
    readonly HashSet<string> listShockActorIds = [];
    string mShown = "";
    int mRound;

    /// <summary>That of the game that is played.</summary>
    public static PartyStage? Current { get; private set; }

    protected abstract string StatusId { get; }

    /// <summary>In each of them the same stages come again.</summary>
    protected abstract int Round { get; }

    /// <summary>Who leaves stands there until the round is over.</summary>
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

    /// <summary>What a squad has earned in this round and the room has not paid yet.</summary>
    public virtual int EarnedBy(string squadId) => 0;

    /// <summary>The rules are read, the first stage is near.</summary>
    public virtual void ReadyToGo()
    {
    }

    /// <param name="isLive">It has just begun; else the program comes to it late.</param>
    protected abstract void Show(string stage, bool isLive);

    protected virtual void OnEliminated(Actor player)
    {
    }

    /// <summary>He has sat out his round.</summary>
    protected virtual void OnBack(Actor player)
    {
    }

    protected virtual void OnPlayerChanged(Actor player, Comp comp)
    {
    }

    /// <summary>I play this game as a bot would.</summary>
    public virtual void PlayForMe(DPGPlayerController me)
    {
    }

    /// <summary>I may have been put out while my program slept.</summary>
    protected virtual void WakeUp()
    {
    }

    /// <summary>Draws what runs now, after a break or for somebody who comes late.</summary>
    public void InitUIAsPerCurrentMiniGameStatus()
    {
        string stage = PartyRoom.StatusOf(StatusId);
        if (PartyRoom.PartyStatus != Statuses.DPG_IN_MINIGAME || stage.Length == 0) return;
        WakeUp();
        listShockActorIds.RemoveWhere(id => !PartyRoom.Find(id).IsEleminated());
        if (stage == mShown && Round == mRound) return;
        (mShown, mRound) = (stage, Round);
        Show(stage, isLive: false);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e) => Hear(e.Actor, e.CompUpdated);

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e) => Hear(PartyRoom.State.FindOne(e.ActorType, e.ActorId), e.CompAdded);

    void Hear(Actor? actor, Comp comp)
    {
        if (actor is null) return;
        if (comp is { Type: Types.STATUS, Data: Status status } && comp.Id == StatusId)
        {
            (mShown, mRound) = (status.CurrentStatus, Round);
            Show(mShown, isLive: true);
        }
        else if (comp.Type == Types.ELIMINATED)
        {
            if (!actor.IsEleminated()) TakeBack(actor);
            else if (PartyRoom.FigureOf(actor.Id) is not null && listShockActorIds.Add(actor.Id)) OnEliminated(actor);
        }
        else if (actor.Type == Types.PLAYER) OnPlayerChanged(actor, comp);
    }

    void TakeBack(Actor player)
    {
        SquadPlayerStatusManager.Instance?.listSquads.GetValueOrDefault(player.Id)?.ReSetSquadAvatar();
        if (listShockActorIds.Remove(player.Id)) OnBack(player);
    }

    /// <summary>The player's place among the spots of his squad.</summary>
    public static Vector2 SpotOf(MapView map, string group, Actor player)
    {
        string? squadId = player.PlayerIds()?.SquadId;
        // The places of those who left stay free.
        int squad = Array.IndexOf(sSquads, squadId) + 1;
        var spots = map.Layout?.Spawns.GetValueOrDefault($"{group}{squad}") ?? [];
        return spots.Length == 0 ? default : spots[Math.Max(0, MemberOf(player)) % spots.Length];
    }

    static readonly string[] sSquads = [.. DPGUIColorInfoHandler.Instance.m_teamColorInfo.Select(team => team.TeamId)];
    static readonly Dictionary<string, int> sMembers = [];

    /// <summary>Drawn up once: a squad that shrinks keeps its places.</summary>
    static int MemberOf(Actor player)
    {
        string match = PartyRoom.State.GeneralSettings()?.MatchId ?? "";
        string key = match + player.Id;
        if (sMembers.TryGetValue(key, out int member)) return member;
        if (!sMembers.Keys.Any(known => known.StartsWith(match, StringComparison.Ordinal))) sMembers.Clear();
        foreach (string squad in PartyRoom.Party?.SquadIds ?? [])
            foreach (var (place, id) in (PartyRoom.SquadOf(squad)?.Players ?? []).Index()) sMembers.TryAdd(match + id, place);
        return sMembers.GetValueOrDefault(key);
    }
}
