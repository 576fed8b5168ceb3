using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

public class PartyOfFriendsTests
{
    [Fact]
    public async Task A_leader_whom_his_friends_put_out_may_be_forgiven_but_leads_no_more()
    {
        RoomPlayer ann = (await new TestAccounts(new GameContent(GameFolders.Content)).SignInAsync("Ann"))!;
        var seat = new ClassicSeat { Account = ann, UserId = 1, Number = 1, Walker = null! };
        var party = new PartyOfFriends();
        party.PlayTogether([seat], host: seat);
        Assert.True(party.IsLedBy(ann));
        Assert.True(party.Has(ann));

        party.PutOut(ann);
        party.Forgive(ann);
        Assert.False(party.IsLedBy(ann));
        Assert.False(party.Has(ann));
    }
}
