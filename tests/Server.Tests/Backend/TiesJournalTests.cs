/*
 * Sends friend requests, invitations, pokes and blocks between two players and notes the outcome
 * of each step in a journal. RecordAsync awaits a call, keeps its status code, fetches what both
 * players now see and then writes the note. The variables answer and state connect these parts:
 * FetchStateAsync builds state from answer and from the lists of both players, and the journal
 * reads state through a delegate. Each step starts from what the earlier ones left, so their order
 * is part of the test.
 */
using Api;

namespace Server.Tests;

/// <summary>Records what friend requests, invitations, pokes and blocks change for the two players. The whole sequence runs twice.</summary>
public sealed class TiesJournalTests
{
    /// <summary>
    /// Appears both in the signature of the invitation and in its data, so the two name the same
    /// room.
    /// </summary>
    const string kRoomCode = "QUABCD";

    [Fact]
    public async Task Requests_invitations_and_blocks_between_two_players_change_both_as_recorded()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // One signature serves requests in both directions. It puts the greater ID first: for the
        // IDs "a" and "b" it is "FRIEND_b_a", whoever asks.
        string friendRequest = SignatureOf("FRIEND");
        string invitation = SignatureOf(kRoomCode);
        ErrorCode answer = ErrorCode.Success;
        IEnumerable<(string, string)> state = [];
        // The journal gets a delegate and not a list, because each fetch replaces state with a new
        // one.
        var journal = new Journal("ties", () => state);
        // Needed before the first note, which would otherwise find state empty.
        await FetchStateAsync();
        journal.Note("they meet");
        // The second round starts with the block just lifted and with whatever else the first
        // round has left, not with two strangers.
        for (var time = 1; time <= 2; time++)
        {
            // The call begins when this argument is evaluated. RecordAsync awaits it, and the loop
            // awaits RecordAsync, so steps don't overlap.
            await RecordAsync("Pip asks Moss", AskAsync(pip, moss));
            await RecordAsync("Moss declines", AnswerAsync(moss, RequestType.Friend, friendRequest, "reject"));
            await RecordAsync("Pip asks again", AskAsync(pip, moss));
            await RecordAsync("Moss accepts", AnswerAsync(moss, RequestType.Friend, friendRequest, "accept"));
            await RecordAsync("Pip pokes Moss", PokeAsync(pip, moss));
            await RecordAsync("Pip invites Moss", InviteAsync(pip, moss));
            // The same action as a refusal, but from the sender, who withdraws the invitation with
            // it.
            await RecordAsync("Pip takes it back", AnswerAsync(pip, RequestType.Match, invitation, "reject"));
            await RecordAsync("Pip invites Moss again", InviteAsync(pip, moss));
            await RecordAsync("Moss comes", AnswerAsync(moss, RequestType.Match, invitation, "accept"));
            // Nobody answers this invitation, so the next step shows what parting does to an open
            // one.
            await RecordAsync("Pip invites Moss a third time", InviteAsync(pip, moss));
            await RecordAsync("Moss parts with Pip", RemoveAsync(moss, pip));
            await RecordAsync("Moss asks Pip", AskAsync(moss, pip));
            await RecordAsync("Pip asks Moss too", AskAsync(pip, moss));
            await RecordAsync("Pip invites Moss once more", InviteAsync(pip, moss));
            // The requests and the invitation just sent have not been answered by a call of their
            // own, so this step shows what a block does to them.
            await RecordAsync("Moss blocks Pip", BlockAsync(moss, pip));
            await RecordAsync("Pip asks Moss all the same", AskAsync(pip, moss));
            await RecordAsync("Moss forgives Pip", UnblockAsync(moss, pip));
        }
        journal.Close();

        async Task RecordAsync(string step, Task<Status> call)
        {
            // Has to be set before the fetch, which copies the answer into state.
            answer = (await call).Code;
            await FetchStateAsync();
            journal.Note(step);
        }

        async Task FetchStateAsync() => state = [("answer", $"{answer}"), .. await TiesOfAsync(pip, "Pip"), .. await TiesOfAsync(moss, "Moss")];

        async Task<IEnumerable<(string, string)>> TiesOfAsync(TestPlayer who, string name)
        {
            // Compares references, so it relies on being called with the very objects pip and
            // moss.
            var other = who == pip ? moss : pip;
            // With two players in the test, the first page of 100 holds everything there is to
            // find.
            var friends = await new Friend.FriendClient(who.Channel).GetFriendsListAsync(new() { PlayerId = who.Id, Count = 100, Page = 1 }, who.Headers);
            var blocked = await new Friend.FriendClient(who.Channel).GetBlockedListAsync(new() { PlayerId = who.Id, Count = 100, Page = 1 }, who.Headers);
            var letters = await new Message.MessageClient(who.Channel).GetMessagesAsync(new(), who.Headers);
            // The name in each label keeps the entries of the two players apart.
            return [
                ($"{name}: friend", $"{friends.Friends.Any(friend => friend.PlayerId == other.Id)}"),
                ($"{name}: blocked", $"{blocked.Friends.Any(friend => friend.PlayerId == other.Id)}"),
                ($"{name}: pokes", $"{letters.Messages.Count(letter => letter.Id.StartsWith("poke-", StringComparison.Ordinal))}"),
                ($"{name}: asks to be friends", await OpenAsync(who, RequestType.Friend)),
                ($"{name}: invitation", await OpenAsync(who, RequestType.Match)),
            ];
        }

        async Task<string> OpenAsync(TestPlayer who, RequestType type)
        {
            var pending = await new Request.RequestClient(who.Channel).PendingRequestsAsync(new() { Type = type, RequestingId = who.Id }, who.Headers);
            // Seen from this player: "sent" for a request of their own and "got" for one from the
            // other. Several are joined, as in "sent and got", and an empty list gives "none".
            return string.Join(" and ", pending.Requests.Select(request => request.SenderId == who.Id ? "sent" : "got").DefaultIfEmpty("none"));
        }

        // The signature contains the IDs of both players in a fixed order, so it doesn't depend on who sends the request.
        string SignatureOf(string about) =>
            string.CompareOrdinal(pip.Id, moss.Id) > 0 ? $"{about}_{pip.Id}_{moss.Id}" : $"{about}_{moss.Id}_{pip.Id}";

        async Task<Status> AskAsync(TestPlayer who, TestPlayer other) => (await new Request.RequestClient(who.Channel).SendAsync(
            new() { PlayerId = who.Id, Data = new() { Type = RequestType.Friend, ReceiverId = other.Id, Signature = friendRequest } }, who.Headers)).Status;

        // The greatest possible expiry keeps time from ending the invitation. In the raw string
        // only doubled braces insert a value, so the data reads {"view":"join","room":"QUABCD"}.
        async Task<Status> InviteAsync(TestPlayer who, TestPlayer other) => (await new Request.RequestClient(who.Channel).SendAsync(new()
        {
            Data = new()
            {
                Type = RequestType.Match,
                ReceiverId = other.Id,
                Signature = invitation,
                DataAsJson = $$"""{"view":"join","room":"{{kRoomCode}}"}""",
            },
            ExpireAt = long.MaxValue,
        }, who.Headers)).Status;
    }

    /// <summary>
    /// Names the request by type and signature, not by its sender, so either of the two players can
    /// answer with it.
    /// </summary>
    static async Task<Status> AnswerAsync(TestPlayer who, RequestType type, string signature, string action) =>
        (await new Request.RequestClient(who.Channel).RespondAsync(new() { Type = type, Signature = signature, Action = action }, who.Headers)).Status;

    /// <summary>
    /// A poke is an ordinary push message whose data has the type "poke".
    /// </summary>
    static async Task<Status> PokeAsync(TestPlayer who, TestPlayer other) => (await new Message.MessageClient(who.Channel).SendPushAsync(
        new() { ToPlayerIds = { other.Id }, DataAsJson = """{"data":{"type":"poke"}}""" }, who.Headers)).Status;

    /// <summary>
    /// As in the two methods below, the request names only the other player; the headers tell who
    /// is acting.
    /// </summary>
    static async Task<Status> RemoveAsync(TestPlayer who, TestPlayer other) =>
        (await new Friend.FriendClient(who.Channel).RemoveFriendAsync(new() { FriendId = other.Id }, who.Headers)).Status;

    static async Task<Status> BlockAsync(TestPlayer who, TestPlayer other) =>
        (await new Friend.FriendClient(who.Channel).BlockFriendAsync(new() { FriendId = other.Id }, who.Headers)).Status;

    static async Task<Status> UnblockAsync(TestPlayer who, TestPlayer other) =>
        (await new Friend.FriendClient(who.Channel).UnblockFriendAsync(new() { FriendId = other.Id }, who.Headers)).Status;
}
