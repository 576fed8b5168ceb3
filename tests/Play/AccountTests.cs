/*
 * Plays whole client sessions against a server that each test starts for itself, covering
 * accounts, sessions, lost connections, payments and stored files. A Computer acts as one client
 * machine: its Do runs the named method of Player and returns the outcome as text, which the tests
 * compare. Passing the Data folder of one Computer to another continues with the files the first
 * has stored, like a restart of the client. Servers are declared before their computers, so that
 * the computers are disposed first.
 */
namespace Play;

/// <summary>Tests how clients sign in to a real server and call it.</summary>
public sealed class AccountTests
{
    [Fact]
    public async Task A_returning_player_gets_the_same_account()
    {
        await using var server = await TestServer.StartAsync();
        using var first = new Computer(server);
        var kim = first.Do(nameof(Player.SignIn), "Kim");
        Assert.StartsWith("new ", kim);
        // Starts a second client on the first one's data folder. If the first answer was "new" and
        // an id, this one must be "back" and the same id.
        using var again = new Computer(server, first.Data);
        Assert.Equal(kim.Replace("new", "back"), again.Do(nameof(Player.SignIn), "Kim"));
    }

    [Fact]
    public async Task A_player_on_a_second_computer_takes_the_session_and_the_first_can_take_it_back()
    {
        await using var server = await TestServer.StartAsync();
        using var home = new Computer(server);
        using var office = new Computer(server);
        var kim = home.Register("Kim");
        var guest = office.Register("Guest");
        // Blocking the guest marks the account with something that the office can look for later.
        // It shows that the account's data came along, not just its id.
        Assert.Equal("True", home.Do(nameof(Player.Block), guest));
        Assert.Equal("Success", home.Do(nameof(Player.LinkAccount), "kim@home", "secret"));
        // A wrong password must not lead into the account. The same call with the right one
        // follows, so the refusal can't be due to the account's name.
        Assert.NotEqual(kim, office.Do(nameof(Player.ComeInWithAccount), "kim@home", "guess"));
        Assert.Equal(kim, office.Do(nameof(Player.ComeInWithAccount), "kim@home", "secret"));
        Assert.Equal("True", office.Do(nameof(Player.HasBlocked), guest));

        // Clients check their session every five minutes.
        Assert.Equal("PlayerValidatesessionSessionMismatch", home.Do(nameof(Player.IdleForMinutes), 6));
        // Accepting the popup takes the session back. The rename proves that it works, and
        // afterwards the office is the one whose check fails.
        Assert.Equal("True", home.Do(nameof(Player.AnswerPopup), true));
        Assert.Equal("Kimberley", home.Do(nameof(Player.Rename), "Kimberley"));
        Assert.EndsWith("SessionMismatch", office.Do(nameof(Player.IdleForMinutes), 6));
    }

    [Fact]
    public async Task No_data_of_a_player_is_left_after_another_signs_in_during_pending_requests()
    {
        await using var server = await TestServer.StartAsync();
        using var friend = new Computer(server);
        using var computer = new Computer(server);
        var lee = friend.Register("Lee");
        var kim = computer.Register("Kimberley");
        // The treasures are given before the client loads its home data, and the friendship is
        // added after that, so there is plenty that could be left over when the account changes.
        server.GiveTreasures(kim);
        Assert.Equal(kim, computer.Do(nameof(Player.StartAtHome), "Kimberley"));
        Assert.Equal("Success", friend.Do(nameof(Player.AskForFriendship), kim));
        Assert.Equal("Success", computer.Do(nameof(Player.AnswerFriendship), true));
        var left = computer.Do(nameof(Player.StartFreshAccount), lee);
        // The text lists what is left of the earlier player. It also serves as the message, so a
        // failure names the leftovers.
        Assert.True(left == "", left);
    }

    [Fact]
    public async Task A_lost_session_is_renewed_without_a_message_to_the_player()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        server.ForgetSessions();
        // The result isn't checked, because this call may fail on the lost session. Only the
        // rename after the wait has to succeed.
        computer.Do(nameof(Player.Rename), "Lee"); // notices that the session is gone
        Assert.Equal("", computer.Do(nameof(Player.IdleForMinutes), 0)); // waits for all calls; no popup has shown an error
        Assert.Equal("Lee", computer.Do(nameof(Player.Rename), "Lee"));
    }

    [Fact]
    public async Task Calls_fail_while_the_server_is_unavailable_and_work_again_afterwards()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        await server.GoAway();
        computer.Do(nameof(Player.Rename), "Lee"); // notices that the server is gone
        // The first call after the loss may fail in another way, so only this second one is held
        // to the exact error.
        Assert.StartsWith("ServiceUnavailable: ", computer.Do(nameof(Player.Rename), "Lee"));
        // Six minutes include a session check, which must not raise a popup just because the
        // server is away.
        Assert.Equal("", computer.Do(nameof(Player.IdleForMinutes), 6));
        await server.ComeBack();
        // The same client goes on without signing in again.
        Assert.Equal("Lee", computer.Do(nameof(Player.Rename), "Lee"));
    }

    [Fact]
    public async Task Each_call_is_answered_once_over_a_slow_connection_that_loses_calls()
    {
        // Five percent of 60 calls is about three losses, so repeated calls are likely to occur in
        // the run.
        const int kCalls = 60, kDelayMilliseconds = 300, kLossPercent = 5;
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        Assert.Equal("each once", computer.Do(nameof(Player.CallOften), kCalls, kDelayMilliseconds, kLossPercent));
    }

    [Fact]
    public async Task A_purchase_repeated_after_a_lost_response_is_charged_only_once()
    {
        // The replacement must match the text of the rules exactly; otherwise it changes nothing
        // and the player lacks the gems for two packs. The expected balances follow from 50 + 500
        // = 550 gold and 50 - 20 = 30 gems, then 1050 and 10. If the repeat were charged, the
        // second result would already show 1050 and 10.
        await using var server = await TestServer.StartAsync(tune: ("players", rules => rules.Replace("\"gem\": 20", "\"gem\": 50", StringComparison.Ordinal)));
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        // New players have 50 gold, and here 50 gems. A pack costs 20 gems and contains 500 gold. The second purchase only repeats the first.
        Assert.Equal("Failure, Success 550 30, Success 1050 10", computer.Do(nameof(Player.BuyGoldThrice)));
    }

    /// <summary>
    /// Both claims report False, the first because its response is lost and the second because it
    /// is refused. The 30 gold in the wallet is therefore the only sign that the reward was paid,
    /// and a second payment would show there as well.
    /// </summary>
    [Fact]
    public async Task A_reward_claimed_again_after_a_lost_response_is_paid_once_and_shown_in_the_wallet()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        // The second claim is refused because the first has already paid 30 gold.
        Assert.Equal("False False 30", computer.Do(nameof(Player.ClaimAdRewardTwice)));
    }

    [Fact]
    public async Task Claiming_a_level_reward_succeeds_if_already_given_and_fails_for_a_later_level()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        const string givenAtStart = "IGFT-004", givenAtNextLevel = "IGB-BCUK";
        // Claiming something the player already has counts as success, so a client may repeat a
        // claim whose answer it missed.
        Assert.Equal("owned", computer.Do(nameof(Player.ClaimGift), givenAtStart));
        Assert.Equal("not owned", computer.Do(nameof(Player.ClaimGift), givenAtNextLevel));
    }

    [Fact]
    public async Task A_server_whose_certificate_has_changed_is_refused()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        // The first server must give up its port before the second can listen there. The client
        // then finds another certificate at the address it knows.
        await server.GoAway();
        await using var other = await TestServer.StartAsync(server.Port);
        // Needs the data of the earlier sign-in, since an empty folder would hold nothing that the
        // new certificate could contradict.
        using var again = new Computer(other, computer.Data);
        Assert.Contains("its certificate has changed", again.Do(nameof(Player.SignIn), "Kim"));
    }

    [Fact]
    public async Task A_damaged_or_outdated_configuration_file_is_replaced_at_the_next_start()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        // The count after an undisturbed sign-in is the measure for both repairs below.
        var whole = computer.Do(nameof(Player.CountCatalogue));
        var file = Path.Combine(computer.Data.CreateSubdirectory("jsons").FullName, "gameelements");
        // The first text is valid JSON without any elements, and the second breaks off in the
        // middle. A check that only parses the file would accept the first.
        foreach (var text in (string[])["{\"gameelements\": []}", "{\"gameelements\": [{"])
        {
            File.WriteAllText(file, text);
            // A new client is needed because the first has already loaded its configuration. The
            // file must be written before this one starts.
            using var again = new Computer(server, computer.Data);
            again.Do(nameof(Player.SignIn), "Kim");
            Assert.Equal(whole, again.Do(nameof(Player.CountCatalogue)));
            // The right count alone could come from memory. This makes sure that the file on disk
            // was replaced too.
            Assert.NotEqual(text, File.ReadAllText(file));
        }
    }

    [Fact]
    public async Task Rankings_creator_codes_and_records_work_and_only_the_own_record_reaches_listeners()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        using var other = new Computer(server);
        var kim = computer.Register("Kim");
        var lee = other.Register("Lee");
        Assert.Equal("pass open, ranks 1 2 3, first ahead", computer.Do(nameof(Player.LookAtRanking)));
        // Two scores at the extremes: the server must accept zero and refuse a million.
        const long modest = 0, boastful = 1_000_000;
        // "key" is the id of the games account with which ReportScores signs in.
        Assert.Equal("key: accepted, refused", computer.Do(nameof(Player.ReportScores), modest, boastful));
        // An unknown code gives an empty answer, while a known one is returned as it was entered.
        Assert.Equal("", computer.Do(nameof(Player.SupportCreator), "NOBODY"));
        Assert.Equal("QUACK", computer.Do(nameof(Player.SupportCreator), "QUACK"));
        // The first word is the player whose record was fetched, and the second is whom the
        // listeners were told about. Looking at Lee's record works too, but must leave the
        // listeners with "nobody".
        Assert.Equal($"{kim} {kim}", computer.Do(nameof(Player.LookAtRecord), kim));
        Assert.Equal($"{lee} nobody", computer.Do(nameof(Player.LookAtRecord), lee));
    }

    [Fact]
    public async Task The_daily_gift_is_paid_once_and_before_the_client_gets_the_response()
    {
        await using var server = await TestServer.StartAsync();
        using var computer = new Computer(server);
        computer.Do(nameof(Player.SignIn), "Kim");
        // The answer includes the gold, so a payment made only after the response would show here
        // as a wrong amount.
        Assert.Equal("Success: gold 100", computer.Do(nameof(Player.ClaimDailyGift)));
        // The same client asks again at once, and must be told that there is nothing more to
        // claim.
        Assert.Equal("nothing today", computer.Do(nameof(Player.ClaimDailyGift)));
    }
}
