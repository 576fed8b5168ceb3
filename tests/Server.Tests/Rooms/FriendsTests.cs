using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>Evenings of friends in rooms of both kinds: who does what and, behind the arrow, who leads him then or why he is refused.</summary>
public class FriendsTests
{
    static readonly string[][] sEvenings =
    [
        // only she doesn't want him
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Cat comes to 1 > Ann", "Cat leaves",
            "Ann plays", "Ann leaves", "Bob leaves", "Dan comes to 1 > KICKED_FROM_GAME", "Bob opens > Bob", "Dan comes to 2 > Bob", "Bob plays",
            "Server", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob", "Ann comes to 2 > Bob",
            "Dan leaves", "Dan comes to 2 > Bob", "Ann opens > Ann", "Bob leaves", "Dan leaves", "Dan comes to 3 > KICKED_FROM_GAME",
            "Ann befriends Dan", "Dan comes to 3 > Ann",
        ],
        // friends, too, come again only when she asks for them
        [
            "Ann befriends Dan", "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Dan comes to 1 > KICKED_FROM_GAME",
            "Bob invites Dan", "Dan comes to 1 > KICKED_FROM_GAME", "Ann invites Dan", "Dan comes to 1 > Ann",
        ],
        // she has played with him again
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens", "Dan comes to 2", "Ann comes to 2 > Bob", "Bob leaves", "Ann plays", "Ann leaves", "Dan leaves",
            "Ann opens", "Dan comes to 3 > Ann",
        ],
        // he has played with another friend since, and looks for that one
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens", "Dan is called to 2", "Bob goes out", "Ann opens", "Bob returns > Ann without Dan", "Dan returns > Dan for now",
            "Bob is called to 2 > Bob", "Dan comes to 3 > KICKED_FROM_GAME",
            "Ann comes to 2 > Bob", "Ann opens", "Dan comes to 2 > Bob",
        ],
        // who stands in for her does so until she is back, however long he reads
        [
            "Ann opens", "Bob comes to 1", "Cat comes to 1", "Ann leaves", "Bob plays", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Bob goes out", "Cat returns > Cat for now without Bob", "Bob returns > Bob for now",
            "Server", "Cat comes to 1 > Cat for now", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        // his seat in a match waits for him, also when nobody else is there any more, but not if he would rather come to her
        [
            "Ann opens", "Bob comes to 1", "Ann begins", "Ann leaves", "Ann opens", "Bob loses his line", "Bob seeks his seat in 1 > Bob for now",
            "Bob loses his line", "Bob comes to 1 > Ann",
        ],
        // whoever has only watched their match is one of them, unless he was locked out
        [
            "Ann opens", "Bob comes to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Ann returns", "Bob returns",
            "Ann leads out > strangers", "Dan comes to 1 > strangers",
        ],
        [
            "Ann opens", "Ann locks", "Ann invites Bob", "Bob is called to 1", "Ann begins", "Dan comes to 1", "Dan leaves", "Ann plays on", "Ann returns",
            "Bob returns", "Ann leads out > strangers", "Dan comes to 1 > WAITING_FOR_HOST",
        ],
        // then he opens a room for his own friends, and those whom he has watched don't look for him there
        [
            "Eve opens", "Dan comes to 1", "Eve plays", "Eve leaves", "Dan leaves", "Ann opens", "Bob comes to 2", "Ann begins", "Dan comes to 2", "Dan leaves",
            "Dan opens", "Eve comes to 1 > Dan", "Ann plays on", "Ann returns > Ann without Bob", "Bob returns > Ann",
        ],
        // before the first match
        [
            "Ann opens", "Dan comes to 1", "Ann puts out Dan",
            "Server", "Dan comes to 1 > KICKED_FROM_GAME", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann",
        ],
        ["Ann opens", "Bob comes to 1", "Server", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann"],
        // another day each calls whom he likes
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Eve is called to 2 > Bob", "Cat is called to 3 > Ann", "Dan is called to 2 > Bob", "Bob leaves", "Bob comes to 2 > Bob",
            "Dan is called to 3 > Ann", "Dan comes to 2 > Bob", "Dan leaves",
            "Ann comes to 2 > Bob", "Ann opens", "Dan is called to 2 > Bob", "Dan leaves", "Dan comes to 2 > Bob",
        ],
        // two rooms at once: each finds back to whom he has played with
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Bob goes out", "Bob returns > Bob without Dan", "Dan returns > Bob", "Cat comes to 1 > Ann",
            "Server", "Ann comes to 3 > Ann", "Dan comes to 2 > Dan for now", "Bob comes to 2 > Bob",
        ],
        // then they go over to her: whoever was called by him finds them all
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob is called to 3 > Ann", "Dan is called to 3 > Ann",
            "Eve is called to 2 > Ann", "Dan leaves", "Dan comes to 2 > Ann", "Ann puts out Dan", "Dan comes to 2 > Dan for now",
        ],
        // or she to him
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Bob plays", "Bob returns > Bob without Dan", "Dan returns > Bob",
            "Fay is called to 3 > Ann", "Ann puts out Fay", "Ann is called to 2 > Bob", "Cat leaves",
            "Eve is called to 3 > Bob", "Cat comes to 3 > Bob", "Fay is called to 3 > CODE_NOT_FOUND",
        ],
        // but she never had anything to do with those whom he has left
        [
            "Bob opens", "Dan comes to 1", "Bob plays", "Bob leaves", "Dan leaves", "Ann opens", "Bob is called to 2 > Ann",
            "Eve is called to 1 > CODE_NOT_FOUND", "Dan comes to 1 > Dan for now",
        ],
        // she waits for whom she has played with, and not with somebody whom she has never met
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Cat is called to 3 > Ann", "Ann goes out", "Cat returns > Cat for now without Ann", "Bob leaves", "Dan leaves",
            "Ann returns > Ann", "Eve is called to 2 > Ann", "Dan comes to 2 > Ann",
        ],
        // she plays alone, and joins them
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan is called to 2 > Bob", "Ann goes out", "Ann returns > Bob", "Bob leaves", "Bob comes to 2 > Bob",
        ],
        // he waits alone, and gives it up
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Cat is called to 3 > Ann", "Ann goes out", "Bob leaves", "Ann returns > Ann without Cat", "Dan is called to 2 > Ann without Cat",
        ],
        // she opens hers when he waits for one who still reads
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Dan is called to 2 > Bob",
            "Bob plays", "Bob returns > Bob without Dan", "Ann opens", "Dan returns > Bob", "Ann comes to 2 > Bob",
        ],
        // whoever stood in last doesn't lead in a room of another friend
        [
            "Ann opens", "Cat comes to 1", "Bob comes to 1", "Ann leaves", "Cat plays", "Cat leaves", "Bob leaves",
            "Bob opens > Bob", "Cat comes to 2 > Bob",
        ],
        // one goes among strangers, another waits for whom he has called
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Dan leaves", "Bob opens", "Ann opens",
            "Dan comes to 3", "Ann puts out Dan", "Ann leads out > strangers",
            "Dan comes to 3 > KICKED_FROM_GAME", "Cat comes to 3 > WAITING_FOR_HOST", "Eve is called to 2 > Bob",
        ],
        // one plays alone among strangers, and whoever looks for the others finds them
        [
            "Ann opens", "Bob comes to 1", "Cat comes to 1", "Dan comes to 1", "Ann leaves", "Bob leaves", "Cat leaves", "Dan leaves",
            "Cat opens", "Cat leads out > strangers", "Ann opens", "Bob comes to 1 > Ann", "Dan comes to 1 > Ann",
        ],
        // but in their own room there must be more than the seat of somebody whose line is broken
        [
            "Dan opens", "Bob comes to 1", "Cat comes to 1", "Eve comes to 1", "Eve loses his line", "Cat leaves", "Bob leaves", "Dan leaves",
            "Bob opens", "Bob leads out > strangers", "Cat comes to 1 > strangers",
        ],
        // who was home for a moment before their first match comes after them, and whoever is called by who has stayed comes to him
        ["Ann opens", "Bob comes to 1", "Bob leaves", "Ann leads out > strangers", "Bob comes to 1 > strangers"],
        [
            "Ann opens", "Bob comes to 1", "Ann opens", "Cat is called to 1 > Bob for now", "Ann leads out > strangers", "Dan is called to 1 > Bob for now",
            "Ann is called to 1 > Ann",
        ],
        // he was with others for a moment, and still takes his own along
        [
            "Ann opens", "Bob comes to 1", "Cat opens", "Ann is called to 2 > Cat", "Ann comes to 1 > Ann", "Ann leaves", "Bob leaves", "Cat leaves",
            "Ann opens > Ann", "Bob comes to 1 > Ann",
        ],
        // also when he opens another room straight away: whom he has left before finds him there
        ["Ann opens", "Bob comes to 1", "Ann leaves", "Bob leaves", "Cat opens", "Ann is called to 2 > Cat", "Ann opens > Ann", "Bob comes to 1 > Ann"],
        // Ann was the last who had them all with her, but now Cat opens a room
        [
            "Cat opens", "Dan comes to 1", "Ann opens", "Cat is called to 2", "Dan is called to 2", "Ann plays", "Ann leaves", "Cat leaves", "Dan leaves",
            "Cat opens > Cat", "Dan comes to 2 > Cat", "Ann comes to 2 > Cat",
        ],
        // Cat has only looked in on Ann and Bob: each pair finds itself again
        [
            "Dan opens", "Ann opens", "Cat comes to 1", "Bob comes to 2", "Dan plays", "Cat leaves", "Cat is called to 2", "Cat leaves", "Cat comes to 1",
            "Cat leaves", "Dan leaves", "Bob leaves", "Ann leaves", "Cat opens > Cat", "Dan comes to 1 > Cat", "Ann comes to 2 > Ann",
        ],
        // he opens a room of his own while she is in hers, and leads it also when she comes; whoever looks for her finds them both
        [
            "Ann opens", "Bob comes to 1", "Cat comes to 1", "Bob opens > Bob", "Ann is called to 2 > Bob", "Cat leaves", "Cat comes to 1 > Bob",
        ],
        // whoever looks for others from his own room isn't led back there
        ["Ann opens", "Bob comes to 1", "Bob opens", "Ann leaves", "Bob is called to 1 > CODE_NOT_FOUND", "Ann comes to 1 > Bob"],
        // Bob was with Cat's friends last and Dan with Ann's, also after a new start
        [
            "Ann opens", "Cat opens", "Bob comes to 1", "Fay comes to 1", "Dan comes to 2", "Eve comes to 2", "Bob is called to 2", "Dan is called to 1",
            "Server", "Bob opens > Bob", "Dan opens > Dan", "Eve comes to 2 > Bob", "Fay comes to 1 > Dan",
        ],
        // forgiven before the first match
        [
            "Ann befriends Dan", "Ann opens", "Dan comes to 1", "Ann puts out Dan", "Ann invites Dan", "Server", "Ann comes to 1", "Dan comes to 1 > Ann",
        ],
        // whom she has put out she doesn't want either when she has been with others since
        [
            "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann puts out Dan", "Cat opens", "Ann is called to 2 > Cat", "Ann opens > Ann",
            "Dan is called to 3 > KICKED_FROM_GAME", "Dan is called to 2 > Cat",
        ],
        // nobody has come to her yet, and her code still leads to her
        ["Ann opens", "Ann opens", "Bob is called to 1 > Ann"],
        ["Ann opens", "Ann locks", "Bob comes to 1", "Server", "Bob comes to 1 > Bob for now", "Ann comes to 1 > Ann"],
        // the lock stops whoever comes by himself, and not whom she has invited: he is a player there, and stands in for her
        [
            "Ann opens", "Ann locks", "Cat is called to 1", "Cat takes a place", "Ann invites Bob", "Bob is called to 1", "Ann leaves",
            "Dan is called to 1 > Bob for now",
        ],
        // nor a friend whom she has not invited, and be he a new one
        [
            "Ann opens", "Ann locks", "Ann befriends Cat", "Cat is called to 1", "Cat takes a place", "Ann invites Bob", "Bob is called to 1", "Ann leaves",
            "Dan is called to 1 > Bob for now",
        ],
        // also when he was there already
        ["Ann opens", "Ann locks", "Cat is called to 1", "Ann invites Cat", "Cat takes a place", "Ann leaves", "Dan is called to 1 > Cat for now"],
        // two friends, and each opens a room: whoever did so leads there, whoever comes back first
        [
            "Ann opens", "Bob comes to 1", "Ann plays", "Ann returns > Ann without Bob", "Bob returns > Ann", "Ann plays", "Ann leaves", "Bob leaves",
            "Bob opens > Bob", "Ann is called to 2 > Bob", "Bob plays", "Ann returns > Ann for now without Bob", "Bob returns > Bob", "Ann leaves",
            "Bob leaves", "Ann comes to 2 > Ann for now", "Bob comes to 2 > Bob", "Server", "Ann comes to 2 > Ann for now", "Bob comes to 2 > Bob",
        ],
        // she takes strangers in, and whom she calls then finds her again, too
        [
            "Ann opens", "Bob comes to 1", "Ann plays", "Ann leaves", "Bob leaves", "Ann opens", "Ann lets all in", "Bob comes to 1 > strangers",
            "Eve comes to 1 > strangers", "Fay is called to 2 > strangers", "Ann leaves", "Bob leaves", "Eve leaves", "Fay leaves",
            "Ann opens > Ann", "Fay returns > Ann",
        ],
        // a friend who comes after her to where they play among strangers is in their own room afterwards, and not whoever only says that he is one
        [
            "Ann befriends Eve", "Ann opens", "Bob comes to 1", "Ann leads out > strangers", "Eve follows Ann > strangers", "Fay follows Ann > strangers",
            "Ann plays on", "Eve returns > Eve for now without Ann Bob", "Ann returns > Ann without Bob", "Fay returns > strangers",
        ],
        // a newcomer waits until they have read their results, too, but not whoever was torn out of a match that is over
        [
            "Ann opens", "Bob comes to 1", "Ann leads out > strangers", "Eve is called to 1 > WAITING_FOR_HOST", "Ann plays on",
            "Eve is called to 1 > WAITING_FOR_HOST", "Bob seeks his seat in 1 > CODE_NOT_FOUND", "Ann returns > Ann without Bob",
            "Eve is called to 1 > Ann without Bob",
        ],
        // strangers in her room call friends of their own
        [
            "Eve befriends Fay", "Ann opens", "Bob comes to 1", "Ann lets all in", "Eve returns > strangers", "Fay follows Eve > strangers",
            "Ann plays on", "Ann leaves", "Bob leaves", "Ann opens", "Fay returns > strangers",
        ],
        // whom she has put out is none of them because he comes after her
        [
            "Ann befriends Dan", "Ann opens", "Bob comes to 1", "Dan comes to 1", "Ann plays", "Ann returns", "Bob returns", "Dan returns",
            "Ann puts out Dan", "Ann leads out > strangers", "Dan follows Ann > strangers", "Ann plays on", "Ann returns > Ann without Bob",
        ],
        // she has called him from her own room, and not from the one of Bob, who doesn't want him
        [
            "Bob opens", "Ann comes to 1", "Dan comes to 1", "Bob puts out Dan", "Bob plays", "Bob leaves", "Ann leaves", "Ann opens", "Bob is called to 2",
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
                foreach (string place in new[] { "QVTDM", "QVHIDE" }) all.Add(place, evening);
            return all;
        }
    }

    [Theory]
    [MemberData(nameof(Evenings))]
    public async Task Nobody_is_left_out_or_led_by_another_than_the_evening_says(string place, int number)
    {
        await using var evening = new Evening(place);
        List<string> told = [];
        foreach (string line in sEvenings[number])
        {
            string[] parts = line.Split(" > ");
            string outcome = await evening.Do(parts[0].Split(' '));
            told.Add(parts.Length > 1 ? $"{parts[0]} > {outcome}" : line);
        }
        Assert.Equal(sEvenings[number], told);
    }

    /// <summary>The same on evenings of which nobody has thought.</summary>
    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVHIDE")]
    public async Task Friends_find_each_other_on_any_evening(string place)
    {
        for (int seed = 1; seed <= 12; seed++)
        {
            var evening = new RandomEvening(place, seed);
            Assert.True(await evening.Play() is null, $"{seed}: {evening}");
        }
    }
}
