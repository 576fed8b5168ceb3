/*
 * Tests how PartyOfFriends picks a host as friends come and go, and what a kick leaves behind.
 * Both tests work on the party directly, with seats built from test accounts and the time passed
 * in as an argument, so half an hour of waiting takes no real time.
 */
using System.Globalization;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

public class PartyOfFriendsTests
{
    /// <summary>Minutes that friends wait for their leader.</summary>
    const int kMinutesToWait = 30;

    /// <summary>Each text contains the minute, the players in the order in which they came and, after the ">", their host.</summary>
    [Theory]
    [InlineData("0 Ann Bob Cat > Ann", "1 Bob Cat > Bob", "2 Cat > Cat", "3 Cat Bob > Cat", "4 Cat Bob Ann > Ann", "5 Cat Bob > Cat")]
    [InlineData("0 Ann Bob > Ann", "40 Bob > Bob", "69 Bob Ann > Ann", "70 Bob > Bob", "101 Ann Bob > Bob", "102 Ann > Ann", "103 Ann Bob > Bob")]
    [InlineData("0 Ann Bob > Ann", "1 Bob > Bob", "2 > nobody", "3 Cat Ann > Ann")]
    public async Task Friends_follow_a_returning_leader_unless_they_have_waited_too_long(params string[] evening)
    {
        var seats = await Seats("Ann", "Bob", "Cat");
        var party = new PartyOfFriends("QUBCDF");
        // The result of each moment is fed into the next call, so the moments of an evening depend
        // on their order.
        ClassicSeat? host = null;
        foreach (string moment in evening)
        {
            // "2 > nobody" leaves just "2" here, which makes `present` empty and must give no
            // host.
            string minuteAndNames = moment.Split(" > ")[0];
            string[] words = minuteAndNames.Split(' ');
            var now = DateTimeOffset.UnixEpoch.AddMinutes(int.Parse(words[0], CultureInfo.InvariantCulture));
            ClassicSeat[] present = [.. words[1..].Select(name => seats[name])];
            // Absence counts from the first moment without the leader: Ann, missed at 40, leads
            // again at 69 after 29 minutes. Missed at 70, she is back at 101 after 31 and finds
            // Bob leading.
            host = party.ChooseHost(party.FirstCode, present, hostSoFar: host, now, maxAbsence: kMinutesToWait * 60);
            Assert.Equal(moment, $"{minuteAndNames} > {host?.Account.Name ?? "nobody"}");
        }
    }

    [Fact]
    public async Task Lifting_the_kick_of_a_leader_restores_neither_the_lead_nor_the_membership()
    {
        RoomPlayer ann = (await Seats("Ann"))["Ann"].Account;
        var party = new PartyOfFriends("QUBCDF", new KeptParty(Leader: ann.Id, Members: [ann.Id], PutOut: []));
        Assert.Equal(ann.Id, party.LeaderAt("QUBCDF"));
        Assert.True(party.Has(ann));

        // The party starts with Ann as both leader and member, so the kick has both to take away.
        party.Kick(ann, "QUBCDF", leaderId: "idbob");
        party.LiftKick("idbob", ann.Id);
        Assert.Null(party.LeaderAt("QUBCDF"));
        Assert.False(party.Has(ann));
    }

    static async Task<Dictionary<string, ClassicSeat>> Seats(params string[] names)
    {
        var accounts = new TestAccounts(new GameContent(GameFolders.Content));
        RoomPlayer?[] players = await Task.WhenAll(names.Select(accounts.SignInAsync));
        // All seats share the same numbers and have no Walker, so only the account tells them
        // apart.
        return players.ToDictionary(player => player!.Name, player => new ClassicSeat { Account = player!, UserId = 1, Number = 1, Walker = null! });
    }
}
