using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>
/// Tests that the members of a party find each other, in actor-component and classic rooms. Each line says what a player does and, after the arrow, who leads
/// their room then or why they are refused. "For now" marks a stand-in, "without" names players who are still at the results, "strangers" stands for a public
/// room, and "Server" restarts the server. Each room has a number, which stands for its code: "Ann opens 1", "Bob comes to 1". <see cref="Evening.Do"/> carries
/// out the lines.
/// <para>
/// If a code leads to no room, a player who "comes to" it opens one with that code, while one who "is called to" it is refused. The host "plays" a whole match,
/// or "begins" it and "plays on" to its end. To "lead out" is to take the party to a public room, and to "go out" is to play a match there as well.
/// A spectator who "takes a place" asks to play.
/// </para>
/// <para>
/// A player who "returns" asks for another match or, after leaving the room, goes back to the last party. Without one, the player goes to a public room.
/// To "put out" a player is to kick them, to "let all in" is to make the room public, and to "seek a seat" is to rejoin after the connection was lost.
/// </para>
/// </summary>
public class FriendsTests
{
    static readonly string[][] sEvenings =
    [
        // Ann has kicked Dan. He can still join Bob's room, and Ann's again after she has befriended him.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Cat comes to 1 > Ann", "Cat leaves",
            "Ann plays", "Ann leaves", "Bob leaves", "Dan comes to 1 > KICKED_FROM_GAME", "Bob opens 2 > Bob", "Dan comes to 2 > Bob", "Bob plays",
            "Server", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob", "Ann comes to 2 > Bob",
            "Dan leaves", "Dan comes to 2 > Bob", "Ann opens 3 > Ann", "Bob leaves", "Dan leaves", "Dan comes to 3 > KICKED_FROM_GAME",
            "Ann befriends Dan", "Dan comes to 3 > Ann",
        ],
        // Ann has kicked a friend. He can return when she invites him, but not when Bob does.
        [
            "Ann befriends Dan", "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME",
            "Bob invites Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Ann invites Dan", "Dan comes to 1 > Ann",
        ],
        // Ann has hosted a match with Dan since she kicked him. So he can join her next room.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens 2", "Dan comes to 2", "Ann comes to 2 > Bob", "Bob leaves", "Ann plays", "Ann leaves", "Dan leaves",
            "Ann opens 3", "Dan comes to 3 > Ann",
        ],
        // Ann has kicked Dan, who has played with Bob since. So he can return to Bob's room, but not to Ann's.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens 2", "Dan is called to 2", "Bob goes out", "Ann opens 3", "Bob returns > Ann without Dan", "Dan returns > Dan for now",
            "Bob is called to 2 > Bob", "Dan comes to 3 > KICKED_FROM_GAME",
            "Ann comes to 2 > Bob", "Ann opens 4", "Dan comes to 2 > Bob",
        ],
        // Until Ann is back, Bob is the stand-in. Cat leads only while Bob is away.
        [
            "Ann opens 1", "Bob comes to 1", "Cat comes to 1", "Ann leaves", "Bob plays", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Bob goes out", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Server", "Cat comes to 1 > Cat for now", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        // Bob's seat in a match is kept, even if nobody else is left there. He can also join Ann's new room instead.
        [
            "Ann opens 1", "Bob comes to 1", "Ann begins", "Ann leaves", "Ann opens 2", "Bob loses his line", "Bob seeks his seat in 1 > Bob for now",
            "Bob loses his line", "Bob comes to 1 > Ann",
        ],
        // Dan has watched a match, and so belongs to the party afterwards.
        [
            "Ann opens 1", "Bob comes to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Ann returns", "Bob returns",
            "Ann leads out > strangers", "Dan comes to 1 > strangers",
        ],
        // Dan has watched a match in a locked room without an invitation. So he doesn't belong to the party.
        [
            "Ann opens 1", "Ann locks", "Ann invites Bob", "Bob is called to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Ann returns",
            "Bob returns", "Ann leads out > strangers", "Dan comes to 1 > WAITING_FOR_HOST",
        ],
        // Dan has played with Eve, and only watched Ann and Bob. So Eve finds him in his new room, while Ann and Bob return to Ann's.
        [
            "Eve opens 1", "Dan comes to 1", "Eve plays", "Eve leaves", "Dan leaves", "Ann opens 2", "Bob comes to 2", "Ann begins", "Dan comes to 2",
            "Dan leaves", "Dan opens 3", "Eve comes to 1 > Dan", "Ann plays on", "Ann returns > Ann without Bob", "Bob returns > Ann",
        ],
        // The server is restarted before the first match.
        [
            "Ann opens 1", "Dan comes to 1", "Ann puts out Dan",
            "Server", "Dan comes to 1 > KICKED_FROM_GAME", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        ["Ann opens 1", "Bob comes to 1", "Server", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann"],
        // After their match, Bob and Ann open a room each, and everybody can be invited to either.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Eve is called to 2 > Bob", "Cat is called to 3 > Ann", "Dan is called to 2 > Bob", "Bob leaves", "Bob comes to 2 > Bob",
            "Dan is called to 3 > Ann", "Dan comes to 2 > Bob", "Dan leaves",
            "Ann comes to 2 > Bob", "Ann opens 4", "Dan is called to 2 > Bob", "Dan leaves", "Dan comes to 2 > Bob",
        ],
        // With two rooms at once, everybody gets back to those with whom they were last.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Bob goes out", "Bob returns > Bob without Dan", "Dan returns > Bob", "Cat comes to 1 > Ann",
            "Server", "Ann comes to 3 > Ann", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob",
        ],
        // Bob and Dan go over to Ann's room. The code of Bob's room then leads there as well, but not for Dan after Ann has kicked him.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob is called to 3 > Ann", "Dan is called to 3 > Ann",
            "Eve is called to 2 > Ann", "Dan leaves", "Dan comes to 2 > Ann", "Ann puts out Dan", "Dan comes to 2 > Dan for now",
        ],
        // Ann goes over to Bob's room. The code of her room leads there as well, but not for Fay, whom she has kicked.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Fay is called to 3 > Ann", "Ann puts out Fay", "Ann is called to 2 > Bob", "Cat leaves",
            "Eve is called to 3 > Bob", "Cat comes to 3 > Bob", "Fay is called to 3 > CODE_NOT_FOUND",
        ],
        // The code of a room that Bob has left doesn't lead to Ann, who has never been there.
        [
            "Bob opens 1", "Dan comes to 1", "Bob plays", "Bob leaves", "Dan leaves", "Ann opens 2", "Bob is called to 2 > Ann",
            "Eve is called to 1 > CODE_NOT_FOUND", "Dan comes to 1 > Dan for now",
        ],
        // Bob's room has closed. Its code leads to Ann, because she has played with Bob and Dan before.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Ann goes out", "Cat returns > Cat for now without Ann", "Bob leaves", "Dan leaves",
            "Ann returns > Ann", "Eve is called to 2 > Ann", "Dan comes to 2 > Ann",
        ],
        // Ann plays alone, and then joins the others.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan is called to 2 > Bob", "Ann goes out", "Ann returns > Bob", "Bob leaves", "Bob comes to 2 > Bob",
        ],
        // Bob waits alone and gives up. The code of his room then leads to Ann.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Cat is called to 3 > Ann", "Ann goes out", "Bob leaves", "Ann returns > Ann without Cat", "Dan is called to 2 > Ann without Cat",
        ],
        // Ann opens a room while Bob waits for Dan, who is still at the results.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Dan is called to 2 > Bob",
            "Bob plays", "Bob returns > Bob without Dan", "Ann opens 3", "Dan returns > Bob", "Ann comes to 2 > Bob",
        ],
        // Cat was the last stand-in, but doesn't lead in Bob's room.
        [
            "Ann opens 1", "Cat comes to 1", "Bob comes to 1", "Ann leaves", "Cat plays", "Cat leaves", "Bob leaves",
            "Bob opens 2 > Bob", "Cat comes to 2 > Bob",
        ],
        // Ann is in a public room, and Bob in his own. The code of his room leads to him.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens 2", "Ann opens 3",
            "Dan comes to 3", "Ann puts out Dan", "Ann leads out > strangers",
            "Dan comes to 3 > KICKED_FROM_GAME", "Cat comes to 3 > WAITING_FOR_HOST", "Eve is called to 2 > Bob",
        ],
        // Cat plays alone in a public room. Friends who look for the party find Ann.
        [
            "Ann opens 1", "Bob comes to 1", "Cat comes to 1", "Dan comes to 1", "Ann leaves", "Bob leaves", "Cat leaves", "Dan leaves",
            "Cat opens 2", "Cat leads out > strangers", "Ann opens 3", "Bob comes to 1 > Ann", "Dan comes to 1 > Ann",
        ],
        // Eve is disconnected. Even if her seat in the old room is kept, Cat finds Bob.
        [
            "Dan opens 1", "Bob comes to 1", "Cat comes to 1", "Eve comes to 1", "Eve loses his line", "Cat leaves", "Bob leaves", "Dan leaves",
            "Bob opens 2", "Bob leads out > strangers", "Cat comes to 1 > strangers",
        ],
        // Bob has left Ann's room before the first match. He can still follow her to a public room.
        ["Ann opens 1", "Bob comes to 1", "Bob leaves", "Ann leads out > strangers", "Bob comes to 1 > strangers"],
        // Ann has left the room where Bob still is. So its code leads to him.
        [
            "Ann opens 1", "Bob comes to 1", "Ann opens 2", "Cat is called to 1 > Bob for now", "Ann leads out > strangers", "Dan is called to 1 > Bob for now",
            "Ann is called to 1 > Ann",
        ],
        // Ann was in Cat's room for a moment, but Bob still finds her.
        [
            "Ann opens 1", "Bob comes to 1", "Cat opens 2", "Ann is called to 2 > Cat", "Ann comes to 1 > Ann", "Ann leaves", "Bob leaves", "Cat leaves",
            "Ann opens 3 > Ann", "Bob comes to 1 > Ann",
        ],
        // Bob also finds Ann if she opens another room straight after she has been in Cat's.
        ["Ann opens 1", "Bob comes to 1", "Ann leaves", "Bob leaves", "Cat opens 2", "Ann is called to 2 > Cat", "Ann opens 3 > Ann", "Bob comes to 1 > Ann"],
        // The party last played in Ann's room. Now Cat opens one, and the others find her there.
        [
            "Cat opens 1", "Dan comes to 1", "Ann opens 2", "Cat is called to 2", "Dan is called to 2", "Ann plays", "Ann leaves", "Cat leaves", "Dan leaves",
            "Cat opens 3 > Cat", "Dan comes to 2 > Cat", "Ann comes to 2 > Cat",
        ],
        // Cat has played with Dan, and only looked in on Ann and Bob. So Dan finds her again, and Ann doesn't.
        [
            "Dan opens 1", "Ann opens 2", "Cat comes to 1", "Bob comes to 2", "Dan plays", "Cat leaves", "Cat is called to 2", "Cat leaves", "Cat comes to 1",
            "Cat leaves", "Dan leaves", "Bob leaves", "Ann leaves", "Cat opens 3 > Cat", "Dan comes to 1 > Cat", "Ann comes to 2 > Ann",
        ],
        // Bob opens a room while Ann is in hers, and still leads it when she joins. Friends who look for Ann find both.
        [
            "Ann opens 1", "Bob comes to 1", "Cat comes to 1", "Bob opens 2 > Bob", "Ann is called to 2 > Bob", "Cat leaves", "Cat comes to 1 > Bob",
        ],
        // Bob looks for Ann from his own room, and isn't led back there.
        ["Ann opens 1", "Bob comes to 1", "Bob opens 2", "Ann leaves", "Bob is called to 1 > CODE_NOT_FOUND", "Ann comes to 1 > Bob"],
        // Bob was with Cat's friends last and Dan with Ann's. The server still knows this after a restart.
        [
            "Ann opens 1", "Cat opens 2", "Bob comes to 1", "Fay comes to 1", "Dan comes to 2", "Eve comes to 2", "Bob is called to 2", "Dan is called to 1",
            "Server", "Bob opens 3 > Bob", "Dan opens 4 > Dan", "Eve comes to 2 > Bob", "Fay comes to 1 > Dan",
        ],
        // Ann kicks Dan and invites him again before the first match.
        [
            "Ann befriends Dan", "Ann opens 1", "Dan comes to 1", "Ann puts out Dan", "Ann invites Dan", "Server", "Ann comes to 1", "Dan comes to 1 > Ann",
        ],
        // Ann has been in another room since she kicked Dan, but he is still kicked.
        [
            "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Cat opens 2", "Ann is called to 2 > Cat", "Ann opens 3 > Ann",
            "Dan is called to 3 > KICKED_FROM_GAME", "Dan is called to 2 > Cat",
        ],
        // Nobody has joined Ann's first room, but its code still leads to her.
        ["Ann opens 1", "Ann opens 2", "Bob is called to 1 > Ann"],
        // After a restart the room is no longer locked, so Bob can be the stand-in.
        ["Ann opens 1", "Ann locks", "Bob comes to 1", "Server", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann"],
        // In a locked room, Cat can't become a player without an invitation. Bob was invited, so he is the stand-in.
        [
            "Ann opens 1", "Ann locks", "Cat is called to 1", "Cat takes a place", "Ann invites Bob", "Bob is called to 1", "Ann leaves",
            "Dan is called to 1 > Bob for now",
        ],
        // Even a new friend of Ann's can't become a player in her locked room without an invitation.
        [
            "Ann opens 1", "Ann locks", "Ann befriends Cat", "Cat is called to 1", "Cat takes a place", "Ann invites Bob", "Bob is called to 1", "Ann leaves",
            "Dan is called to 1 > Bob for now",
        ],
        // Cat is invited after she has joined as a spectator.
        ["Ann opens 1", "Ann locks", "Cat is called to 1", "Ann invites Cat", "Cat takes a place", "Ann leaves", "Dan is called to 1 > Cat for now"],
        // Cat stays a spectator when Ann changes from a shooter to Hide & Seek, which needs another kind of room.
        [
            "Ann opens 1", "Ann locks", "Cat is called to 1", "Ann invites Bob", "Bob is called to 1", "Ann chooses QVHIDE", "Ann leaves",
            "Dan is called to 1 > Bob for now",
        ],
        // Before the party split, Bob had a seat in Ann's room, and Dan only watched. So Bob can play in her locked room and be the stand-in, but Dan can't.
        [
            "Ann opens 1", "Bob comes to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Ann returns", "Bob opens 2", "Cat is called to 2",
            "Eve is called to 1", "Ann plays", "Ann returns", "Eve returns", "Ann locks", "Dan is called to 1", "Bob is called to 1", "Eve leaves",
            "Ann leaves", "Fay is called to 1 > Bob for now",
        ],
        // After a restart, the server still knows that Bob had a seat in Ann's room and that Dan only watched.
        [
            "Ann opens 1", "Bob comes to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Server", "Ann comes to 1", "Ann locks",
            "Dan is called to 1", "Bob is called to 1", "Ann leaves", "Fay is called to 1 > Bob for now",
        ],
        // The player who has opened a room leads it. Others who return earlier only stand in.
        [
            "Ann opens 1", "Bob comes to 1", "Ann plays", "Ann returns > Ann without Bob", "Bob returns > Ann", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens 2 > Bob", "Ann is called to 2 > Bob", "Bob plays", "Ann returns > Ann for now without Bob", "Bob returns > Bob", "Ann leaves",
            "Bob leaves", "Ann comes to 2 > Ann for now", "Bob comes to 2 > Bob", "Server", "Ann comes to 2 > Ann for now", "Bob comes to 2 > Bob",
        ],
        // Ann has made her room public. Fay, who joined with its code, finds her again later.
        [
            "Ann opens 1", "Bob comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Ann opens 2", "Ann lets all in", "Bob comes to 1 > strangers",
            "Eve comes to 1 > strangers", "Fay is called to 2 > strangers", "Ann leaves", "Bob leaves", "Eve leaves", "Fay leaves",
            "Ann opens 3 > Ann", "Fay returns > Ann",
        ],
        // Eve, a friend, has followed Ann into a public room and belongs to the party afterwards. Fay only claims to be a friend.
        [
            "Ann befriends Eve", "Ann opens 1", "Bob comes to 1", "Ann leads out > strangers", "Eve follows Ann > strangers", "Fay follows Ann > strangers",
            "Ann plays on", "Eve returns > Eve for now without Ann Bob", "Ann returns > Ann without Bob", "Fay returns > strangers",
        ],
        // Eve has to wait until somebody is back from the results. Bob gets no seat in a match that is over.
        [
            "Ann opens 1", "Bob comes to 1", "Ann leads out > strangers", "Eve is called to 1 > WAITING_FOR_HOST", "Ann plays on",
            "Eve is called to 1 > WAITING_FOR_HOST", "Bob seeks his seat in 1 > CODE_NOT_FOUND", "Ann returns > Ann without Bob",
            "Eve is called to 1 > Ann without Bob",
        ],
        // Fay has followed Eve, a stranger to Ann, into Ann's room. So Fay doesn't belong to Ann's party.
        [
            "Eve befriends Fay", "Ann opens 1", "Bob comes to 1", "Ann lets all in", "Eve returns > strangers", "Fay follows Eve > strangers",
            "Ann plays on", "Ann leaves", "Bob leaves", "Ann opens 2", "Fay returns > strangers",
        ],
        // Dan was kicked, and doesn't belong to the party again just because he follows Ann.
        [
            "Ann befriends Dan", "Ann opens 1", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann returns", "Bob returns", "Dan returns",
            "Ann puts out Dan", "Ann leads out > strangers", "Dan follows Ann > strangers", "Ann plays on", "Ann returns > Ann without Bob",
        ],
        // Bob has kicked Dan from his own room, but not from Ann's. So Dan can follow her, and belongs to her party afterwards.
        [
            "Bob opens 1", "Ann comes to 1", "Dan comes to 1", "Bob puts out Dan", "Bob plays", "Bob leaves", "Ann leaves", "Ann opens 2", "Bob is called to 2",
            "Ann leads out", "Ann befriends Dan", "Dan follows Ann", "Ann plays on", "Dan returns > Dan for now without Ann Bob",
            "Ann returns > Ann without Bob",
        ],
    ];

    public static TheoryData<string, int> Evenings
    {
        get
        {
            var all = new TheoryData<string, int>();
            for (int evening = 0; evening < sEvenings.Length; evening++)
                foreach (string eventId in new[] { "QVTDM", "QVHIDE" }) all.Add(eventId, evening);
            return all;
        }
    }

    [Theory]
    [MemberData(nameof(Evenings))]
    public async Task Party_members_find_each_other_and_have_the_expected_leader(string eventId, int number)
    {
        await using var evening = new Evening(eventId);
        List<string> lines = [];
        foreach (string line in sEvenings[number])
        {
            string[] parts = line.Split(" > ");
            string outcome = await evening.Do(parts[0].Split(' '));
            lines.Add(parts.Length > 1 ? $"{parts[0]} > {outcome}" : line);
        }
        Assert.Equal(sEvenings[number], lines);
    }

    /// <summary>The friends do random things. <see cref="RandomEvening"/> checks where each of them ends up.</summary>
    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVHIDE")]
    public async Task Friends_find_each_other_after_random_actions(string eventId)
    {
        for (int seed = 1; seed <= 12; seed++)
        {
            await using var evening = new RandomEvening(eventId, seed);
            string? fault = await evening.Play();
            // The story of the evening ends with the fault.
            Assert.True(fault is null, $"{seed}: {evening}");
        }
    }

    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVHIDE")]
    public async Task Only_players_who_had_a_seat_before_or_were_invited_can_play_in_a_locked_room(string eventId)
    {
        for (int seed = 1; seed <= 12; seed++)
        {
            await using var locks = new RandomLocks(eventId, seed);
            string? fault = await locks.Play();
            Assert.True(fault is null, $"{seed}: {locks}: {fault}");
        }
    }
}
