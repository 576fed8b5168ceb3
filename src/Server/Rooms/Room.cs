using Protocol;
using Protocol.Rooms;
using Server.Voice;

namespace Server.Rooms;

/// <summary>A room in which players meet: keeps track of who is connected and passes messages on.</summary>
public abstract class Room(RoomWorld world, RoomLoop loop, RoomPlan plan, string code, int number)
{
    const string kSignedInElsewhere = "Signed in elsewhere";

    /// <summary>Invited players that a room remembers at most, so that nobody can fill the server's memory.</summary>
    const int kMostInvited = 100;

    readonly List<Visitor> mVisitors = [];

    /// <summary>Bots that have invited a player or were invited by one, and that player's id.</summary>
    readonly List<(RoomPlayer Bot, string FriendId)> mInvitedBots = [];
    readonly FrameBuffer mFrames = new();

    /// <summary>Ids of players who were kicked by a vote.</summary>
    readonly HashSet<string> mVotedOut = [];

    /// <summary>Ids of players whom the leader has invited, the latest last.</summary>
    readonly List<string> mInvited = [];

    /// <summary>
    /// The members of the party who are still at the results, as last sent to the players in the room. They would miss a match that begins now.
    /// </summary>
    IReadOnlyList<RoomPlayer> mReportedAtResults = [];
    bool mIsBotAnswering;

    public RoomWorld World { get; } = world;
    public RoomLoop Loop { get; } = loop;
    public Schedule Later { get; } = new(world);
    public string Code { get; } = code;

    /// <summary>Number that messages use for the room.</summary>
    public int Number { get; } = number;
    public string Name => "room-" + Number;

    /// <summary>What the room plays. When it changes, everybody receives the new rules.</summary>
    public RoomPlan Plan
    {
        get;
        protected set
        {
            if (value == field) return;
            field = value;
            SendToAll(RoomHandleCommands.RULES, RulesForClients());
        }
    } = plan;

    public IReadOnlyList<Visitor> Visitors => mVisitors;
    public bool IsPublic { get; set; }

    /// <summary>True if only players of the party and players whom the leader has invited may play. Others can only watch.</summary>
    public abstract bool IsLocked { get; set; }

    /// <summary>The friends who meet here. They stay one party over several matches and rooms.</summary>
    public PartyOfFriends Party
    {
        get;
        set
        {
            field = value;
            value.AddCode(Code);
        }
    } = new(code);

    /// <summary>True if the host only stands in for the party's leader, and so can't kick players or make the room public.</summary>
    public bool OnlyStandsIn(RoomPlayer host) => LeaderId is { } leaderId && leaderId != host.Id;

    /// <summary>Id of the party's leader in this room, also while the leader is away; null if there is none.</summary>
    string? LeaderId => Party.LeaderAt(Code);

    /// <summary>Parties that have joined this public room for one match and will return to a room of their own.</summary>
    public List<PartyOfFriends> VisitingParties { get; } = [];

    /// <summary>
    /// Ends the visits of other parties when the match is decided, so that their codes no longer lead here. Notes that their members are still at the results.
    /// </summary>
    public void EndVisits()
    {
        List<RoomPlayer> players = mVisitors.ConvertAll(visitor => visitor.Account!);
        foreach (PartyOfFriends party in VisitingParties) party.StayAtResults(players.Where(party.Has));
        VisitingParties.Clear();
    }

    /// <summary>Notes that a player who has left the running match is still at the results.</summary>
    protected void StayAtResults(RoomPlayer account)
    {
        PartyOfFriends? own = PartyOf(account.Id);
        own?.StayAtResults([account]);
    }

    /// <summary>The visiting party to which this room code belongs; null if there is none.</summary>
    public PartyOfFriends? VisitingPartyWith(string code) => VisitingParties.Find(party => party.HasCode(code));

    /// <summary>Hands the party over to its next room, with the lock, the invitations and the kicks.</summary>
    public void MovePartyTo(Room next)
    {
        next.Party = Party;
        next.IsLocked = IsLocked;
        next.mVotedOut.UnionWith(mVotedOut);
        next.mInvited.AddRange(mInvited);
    }

    /// <summary>Whether the lock lets the player play here. Members of the party who have only watched so far must be invited, like strangers.</summary>
    public bool IsOpenTo(RoomPlayer account) => !IsLocked || Party.HasAsPlayer(account) || mInvited.Contains(account.Id);

    /// <summary>The host's connection; null if the host is disconnected or there is none.</summary>
    public abstract Visitor? HostVisitor { get; }

    /// <summary>Moves everybody in a room to another one, which plays this plan.</summary>
    /// <param name="toPublicRoom">True to join a public room, false to open the party's next room.</param>
    public delegate void PartyMove(Room room, RoomPlan plan, bool toPublicRoom);

    /// <inheritdoc cref="PartyMove"/>
    public PartyMove? MoveAll { get; set; }

    /// <summary>Called when the players of this private room begin a match, here or in a public room.</summary>
    public Action<Room>? Begins { get; set; }

    /// <summary>Whether there is anybody on the server who could still join.</summary>
    public Func<Room, bool>? MayOthersCome { get; set; }

    /// <summary>Reads the visitor's account again, since it has changed.</summary>
    public Action<Visitor>? ReadAgain { get; set; }

    /// <summary>How fast the room fills up with bots and starts its match: faster if nobody else could join.</summary>
    public LobbyRules.PaceRules Pace => MayOthersCome?.Invoke(this) == false ? World.Lobby.Alone : World.Lobby.Pace;

    /// <summary>True if neither players nor spectators have a seat here. The server then removes the room.</summary>
    public abstract bool IsOver { get; }
    public abstract bool IsPlaying { get; }

    /// <summary>Whether quick play may bring players here.</summary>
    public abstract bool HasPlace { get; }

    /// <summary>Why the player can't join; NONE if they can, maybe only as a spectator.</summary>
    public abstract ErrorCode Refuses(RoomPlayer account, JoinAs joinAs);

    public abstract void Enter(Visitor visitor, JoinAs joinAs);
    public abstract void Receive(Visitor visitor, string command, KeyValues data);

    /// <summary>Handles a visitor who has left by choice or has lost the connection.</summary>
    public abstract void Leave(Visitor visitor, bool byChoice);

    /// <summary>What the voice chat must know about a player in this room; null if they have no seat.</summary>
    public abstract VoicePlace? VoicePlaceOf(string playerId);

    /// <summary>Ids of all players and spectators with a seat, connected or not.</summary>
    public abstract IEnumerable<string> PeopleIds { get; }

    /// <summary>All players, spectators and bots with a seat, connected or not.</summary>
    public abstract IEnumerable<(RoomPlayer Who, bool IsBot)> Seated { get; }

    /// <summary>Whether the player, spectator or bot has a seat here, connected or not.</summary>
    public abstract bool HasSeatOf(RoomPlayer account);

    /// <summary>Whether a player who has lost the connection may rejoin.</summary>
    public bool MayRejoin(RoomPlayer account) => HasSeatOf(account) || (!IsPublic && Party.Has(account));

    public bool HasKicked(RoomPlayer account) => Party.HasKicked(account, LeaderId) || mVotedOut.Contains(account.Id);

    /// <summary>Lifts the leader's kick of a player and, in a private room of this leader, also a kick by vote.</summary>
    public void LiftKick(string leaderId, string playerId)
    {
        if (!IsPublic && LeaderId == leaderId) mVotedOut.Remove(playerId);
        Party.LiftKick(leaderId, playerId);
    }

    /// <summary>Lets a player whom the leader has invited play here even if the room is locked. Does nothing if somebody else leads this room.</summary>
    public void Invite(string leaderId, string playerId)
    {
        if (LeaderId != leaderId) return;
        mInvited.Remove(playerId);
        if (mInvited.Count == kMostInvited) mInvited.RemoveAt(0);
        mInvited.Add(playerId);
    }

    /// <summary>Chooses the host. A public room has no leader to wait for: its host stays as long as possible, and then the first candidate follows.</summary>
    /// <inheritdoc cref="PartyOfFriends.ChooseHost"/>
    protected T? ElectHost<T>(IReadOnlyList<T> candidates, T? hostSoFar) where T : class, IRoomGuest
    {
        if (!IsPublic) return Party.ChooseHost(Code, candidates, hostSoFar, World.Now, World.Lobby.KeepSeat.Party);
        bool canHostStay = hostSoFar is not null && candidates.Contains(hostSoFar);
        return canHostStay ? hostSoFar : candidates.FirstOrDefault();
    }

    /// <summary>
    /// Seats a bot that plays with a friend, after one of them has invited the other. From then on, the bot follows the friend to the next lobby and room.
    /// In an actor room it may replace another bot. Returns false if it can't be seated.
    /// </summary>
    public bool TakeIn(RoomPlayer bot, string friendId)
    {
        bool isSeated = !HasKicked(bot) && Seat(bot, friendId);
        if (!isSeated) return false;
        mInvitedBots.RemoveAll(guest => guest.Bot.Id == bot.Id);
        mInvitedBots.Add((bot, friendId));
        return true;
    }

    /// <summary>Seats this room's invited bots in another room, or here again after a match, if their friends are there.</summary>
    public void BringInvitedBots(Room destination)
    {
        foreach (var (bot, friendId) in mInvitedBots.ToList())
            if (destination.PeopleIds.Contains(friendId)) destination.TakeIn(bot, friendId);
    }

    /// <summary>
    /// Adds a newly arrived player to this room's party. In a public room, adds them to their friend's party instead, and tells its members here.
    /// </summary>
    /// <param name="friendId">Id of the friend whom the player has joined. In a public room, null stands for the party that has opened it, if any.</param>
    public void AddToParty(RoomPlayer guest, string? friendId)
    {
        if (!IsPublic)
        {
            // In the lobby, players become members when the host is chosen. Later they can only watch.
            if (IsPlaying && IsOpenTo(guest)) Party.AddSpectator(guest);
            return;
        }
        if (PartyOf(friendId) is not { } party) return;
        // The room in which the friends meet again after the match.
        var (code, plan) = party == Party ? (Code, Plan) : party.WentOutFrom;
        if (party.HasKicked(guest, party.LeaderAt(code))) return;
        party.Meet([guest], World.Now);
        TellFriends(party, code, plan);
    }

    /// <summary>Tells the members of a party who are in this room which of them are here, and in which room they meet again after the match.</summary>
    void TellFriends(PartyOfFriends party, string code, RoomPlan plan)
    {
        List<Visitor> friends = mVisitors.FindAll(visitor => party.Has(visitor.Account!));
        KeyValues message = new KeyValues(capacity: 5).PutUtf(RequestKeys.CODE, code).PutUtf(RequestKeys.EVENT_ID, plan.EventId)
            .PutByte(RequestKeys.MODE, (byte)plan.Mode).PutByte(RequestKeys.MAP, (byte)plan.Map)
            .PutTexts(ResponseKeys.FRIENDS, friends.Select(visitor => visitor.Account!.Id));
        friends.ForEach(visitor => visitor.Send(RoomHandleCommands.FRIENDS, message));
    }

    /// <summary>The party of a player in this room. Without a player, it is the party that has opened the room, if there is one.</summary>
    PartyOfFriends? PartyOf(string? playerId)
    {
        if (playerId is null) return Party.HasMembers ? Party : null;
        return VisitingParties.Append(Party).FirstOrDefault(party => party.Has(playerId));
    }

    /// <summary>Notes that the players of this private room begin a match together, here or in a public room.</summary>
    public void PlayTogether(IEnumerable<RoomPlayer> players)
    {
        if (IsPublic) return;
        // This may split the party. The room then has a new one.
        Begins?.Invoke(this);
        Party.PlayTogether([.. players], HostVisitor?.Account, World.Now);
    }

    public void PlayTogether(IEnumerable<IRoomGuest> seated) =>
        PlayTogether(seated.Where(guest => guest is { IsBot: false, IsSpectator: false }).Select(guest => guest.Account));

    protected abstract bool Seat(RoomPlayer bot, string friendId);

    /// <summary>The bots whose names are short enough for the room and unlike those of everybody in it.</summary>
    internal IEnumerable<RoomPlayer> WithFittingNames(IReadOnlyList<RoomPlayer> bots)
    {
        var names = Seated.Select(seat => BotAccounts.LettersOf(seat.Who.Name)).ToHashSet();
        int maxLength = Plan.SizeIn(World.Lobby).Letters;
        return bots.Where(bot => bot.Name.Length <= maxLength && !names.Contains(BotAccounts.LettersOf(bot.Name)));
    }

    /// <summary>
    /// Picks the bot for the next seat: one whose looks are rare in the room, so that players can be told apart. Bots with equally rare looks take
    /// turns. Returns null if there are no bots.
    /// </summary>
    /// <param name="countAlike">Returns how many players in the room look like a bot.</param>
    internal RoomPlayer? ChooseBot(IEnumerable<RoomPlayer> bots, Func<RoomPlayer, int> countAlike)
    {
        IGrouping<int, RoomPlayer>? rarest = bots.GroupBy(countAlike).MinBy(group => group.Key);
        return rarest is null ? null : World.Turns.Next([.. rarest]);
    }

    /// <summary>Removes a bot whose name is like that of a new player, unless it was invited or a match is running.</summary>
    void RemoveTwin(RoomPlayer newcomer)
    {
        if (IsPlaying) return;
        string name = BotAccounts.LettersOf(newcomer.Name);
        IEnumerable<RoomPlayer> bots = Seated.Where(seat => seat.IsBot).Select(seat => seat.Who);
        RoomPlayer? twin = bots.FirstOrDefault(bot => BotAccounts.LettersOf(bot.Name) == name);
        if (twin is null) return;
        bool isInvited = mInvitedBots.Exists(guest => guest.Bot.Id == twin.Id);
        if (!isInvited) GiveUpSeat(twin);
    }

    /// <summary>Called when a player has written in the chat. In the lobby, a bot that plays with this player answers after a while.</summary>
    internal void LetInvitedBotAnswer(string friendId)
    {
        if (IsPlaying || mIsBotAnswering) return;
        RoomPlayer? bot = mInvitedBots.Where(guest => guest.FriendId == friendId).Select(guest => guest.Bot).LastOrDefault();
        if (bot is null) return;
        mIsBotAnswering = true;
        var rules = World.Content.Rules.Read<PeopleRules>();
        var (seconds, line) = rules.Answer(rules.LobbyAnswers, World.Chance);
        Later.After(seconds, () =>
        {
            mIsBotAnswering = false;
            if (!IsPlaying && HasSeatOf(bot)) Say(bot, line);
        });
    }

    /// <summary>Lets a bot write a message in the lobby's chat.</summary>
    protected abstract void Say(RoomPlayer bot, string line);

    /// <summary>
    /// Frees the seat of a player who enters another room, since a player has only one seat on the server. If they are still connected here with another
    /// client, that connection is closed.
    /// </summary>
    public void FreeSeatOf(RoomPlayer account)
    {
        if (mVisitors.Find(v => v.Account!.Id == account.Id) is { } elsewhere)
        {
            Leave(elsewhere, byChoice: true);
            elsewhere.Link.Close(kSignedInElsewhere);
        }
        else GiveUpSeat(account);
    }

    /// <summary>Frees the seat of a disconnected player or a bot.</summary>
    protected abstract void GiveUpSeat(RoomPlayer account);

    /// <summary>
    /// Sends everybody in the room the names of the party's members who are still at the results, since these would miss a match that begins now.
    /// </summary>
    public void TellWhoMayFollow()
    {
        mReportedAtResults = Party.AtResults;
        TellWhoMayFollow([.. mReportedAtResults.Select(friend => friend.Name)]);
    }

    protected abstract void TellWhoMayFollow(string[] names);

    /// <summary>Updates the room after a visitor's account has changed.</summary>
    public abstract void Refresh(Visitor visitor);

    /// <summary>Reports a player's result to the account service, and then reads the account again, so that the others see the new level.</summary>
    public void Pay(MatchOutcome outcome) => Loop.Run(World.Accounts.MatchEndedAsync(outcome), () =>
    {
        if (mVisitors.Find(v => v.Account!.Id == outcome.PlayerId) is { } visitor) ReadAgain?.Invoke(visitor);
    });

    /// <summary>Reads rules from the table of the room's mode, with the changes of the variant that is played here.</summary>
    public T Numbers<T>() => World.Content.Rules.Read<T>(World.Modes[Plan.Mode].Numbers, Plan.Rules);

    /// <summary>The rules that clients need. The server's numbers count, whatever a client's own files say.</summary>
    KeyValues RulesForClients()
    {
        var rules = new KeyValues();
        foreach (string table in World.Modes[Plan.Mode].Tables) rules.PutUtf(table, World.Content.Rules.WriteForClients(table, Plan.Rules));
        return rules;
    }

    /// <summary>Evicts everybody.</summary>
    public void Close(LeaveGameReason reason)
    {
        foreach (Visitor visitor in mVisitors.ToList())
        {
            SendEviction(visitor, reason);
            Dismiss(visitor);
        }
    }

    public virtual void Step()
    {
        Later.Step();
        // Each change creates a new list.
        if (mReportedAtResults != Party.AtResults) TellWhoMayFollow();
    }

    /// <summary>Serialises a message once and sends it to everybody.</summary>
    public void SendToAll(string command, KeyValues data, Visitor? except = null)
    {
        if (mVisitors.Count == 0) return;
        mFrames.Clear();
        mFrames.Add(new Frame(FrameKind.Command, Number, command, data));
        foreach (Visitor visitor in mVisitors)
            if (visitor != except) visitor.Link.Send(mFrames.Written);
    }

    /// <summary>Adds a visitor and sends them the rules. A bot with nearly the same name may lose its seat.</summary>
    protected void Admit(Visitor visitor)
    {
        RemoveTwin(visitor.Account!);
        visitor.Room = this;
        mVisitors.Add(visitor);
        visitor.Link.Send(new Frame(FrameKind.RoomJoined, Number, Name));
        visitor.Send(RoomHandleCommands.RULES, RulesForClients());
    }

    protected static void SendEviction(Visitor visitor, LeaveGameReason reason) =>
        visitor.Send(RoomHandleCommands.EVICT_PLAYER, new KeyValues(capacity: 1).PutObject(ResponseKeys.EVENT_DATA,
            new KeyValues(capacity: 1).PutByte(ResponseKeys.LEAVE_GAME_REASON, (byte)reason)));

    /// <summary>Keeps a kicked player out of this room and, if it is private, removes them from the party.</summary>
    protected void KeepOut(RoomPlayer account)
    {
        // During a match only votes kick players, in the lobby only the host.
        bool wasVotedOut = IsPlaying;
        if (wasVotedOut) mVotedOut.Add(account.Id);
        if (!IsPublic) Party.Kick(account, Code, leaderId: wasVotedOut ? null : LeaderId);
    }

    /// <summary>Closes the old connection of a player who has returned with a new one.</summary>
    protected void CutOld(Visitor? old, Visitor visitor)
    {
        if (old is null || old == visitor) return;
        Dismiss(old);
        old.Link.Close(kSignedInElsewhere);
    }

    protected void Dismiss(Visitor visitor)
    {
        if (LetGo(visitor)) visitor.Link.Send(new Frame(FrameKind.RoomLeft, Number));
    }

    /// <summary>Removes a visitor without telling the client, which may stay at the results. Returns false if the visitor wasn't here.</summary>
    protected bool LetGo(Visitor visitor)
    {
        if (!mVisitors.Remove(visitor)) return false;
        visitor.Room = null;
        return true;
    }
}
