/*
 * Sends the requests of a player to a server that can't be reached, and checks that the game
 * neither reports success nor changes its own data. The table sRequests reduces the different
 * callbacks to one answer, whether the change was made, so a single loop can test them all.
 * Snapshot turns the state they could touch into text for comparison before and after. A second
 * test does the same for the text fields in which names are typed.
 */
using Engine;
using Protocol.Rooms.Classic;
using Tarsel.Analytics;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>Changes that a player asks for and the server doesn't make. The game must not report them as done.</summary>
public sealed class RefusalTests : IDisposable
{
    /// <summary>Requests to the server. Each reports whether the change has been made.</summary>
    static readonly (string Name, Action<Action<bool>> Ask)[] sRequests =
    [
        ("wear a hat", answer => Game.UpdateHat(new PartInfo { Id = "IGH-004" }, look => answer(look.Hat == "IGH-004"))),
        ("wear a colour", answer => Game.UpdatePlayerColor(new ColorInfo { Id = 8 }, look => answer(look.Color == 8))),
        ("take a pet along", answer => Game.UpdatePet("IGP-002", look => answer(look.Pet == "IGP-002"))),
        ("call the pet Rex",
            answer => new PetManager(new GameConfigData().petConfigData).SetCustomPetInfo("IGP-002", new("Rex"), reply => answer(reply.IsSuccess))),
        ("be called Waffles", answer => Game.UpdateName("Waffles", (isDone, _) => answer(isDone))),
        ("change the country", answer => VLSDKManager.Instance.UpdateCountry("AT", reply => answer(reply.IsSuccess))),
        ("block Bob", answer => VLSDKManager.Instance.BlockUser(VLConstants.ClientGameId, UserNamed("Bob"), (isDone, _, _) => answer(isDone))),
        ("unblock Ann", answer => VLSDKManager.Instance.UnblockUser(VLConstants.ClientGameId, "me", "Ann", (isDone, _, _) => answer(isDone))),
        ("end the friendship with Bob", answer => Friendship.End("Bob", () => answer(Friendship.StateWith("Bob") != PlayerAsFriendState.eFriend))),
        ("befriend Cat",
            answer => Friendship.SendRequest(UserNamed("Cat"), EventLocation.Friends_Tab, state => answer(state != PlayerAsFriendState.eAddFriend))),
        ("accept Dan", answer => Friendship.Accept("Dan", EventLocation.Friends_Tab, state => answer(state == PlayerAsFriendState.eFriend))),
        ("decline Dan", answer => Friendship.Decline("Dan", answer)),
        ("buy a pod that is no longer sold", answer => new PodOffer(new PodData { Id = "gone" }, PodOfferKind.Price).Take(via: "", answer)),
    ];

    /// <summary>
    /// The test runner creates an instance of this class for each test and each row, so each begins
    /// with a game of its own.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// The SDK and the managers are static and would carry these players into other tests. They are
    /// cleared while the game still exists.
    /// </summary>
    public void Dispose()
    {
        VLSDKManager.Instance.SDK.CurrPlayerGame = null;
        VLSDKManager.Instance.BlockedList = null;
        VLFriendManager.Instance.RemoveFriend("Bob");
        VLRequestManager.Instance.UpdateRequests(VLRequestType.FRIEND, []);
        mGame.Dispose();
    }

    [Fact]
    public void Requests_that_do_not_reach_the_server_are_reported_as_failed_and_change_nothing()
    {
        TestGame.GoOffline();
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLProtoPlayerGame(new() { Inventory = new() });
        // The current record must be set before this line, which writes the pet's name into it.
        VLSDKManager.CurrentPlayerGame!.SetCustomInfo("IGP-002", CustomPetInfo.ToJsonString("Pip"));
        Game.GetMyProfile().Avatar = new Avatar { DisplayName = "Mop", Hat = "IGH-001", Color = 3, Pet = "IGP-001" };
        // Some requests need something to undo or answer: Ann is blocked so that she can be
        // unblocked, Bob is a friend whose friendship can end, and Dan has asked for friendship.
        // Cat has no relation yet and can be befriended.
        VLSDKManager.Instance.AddToBlockList(UserNamed("Ann"));
        VLFriendManager.Instance.UpdateFriend(VLConstants.ClientGameId, new VLFriend { playerId = "Bob" });
        VLRequestManager.Instance.AddRequest(
            new VLRequest { data = new VLRequestData { type = VLRequestType.FRIEND, signature = "FRIEND_Dan_me", senderId = "Dan" } }, didUserInitiate: false);
        // Taken once for the whole loop. The requests run one after another without a reset, so a
        // change that one leaves behind shows up at that request.
        string before = Snapshot();
        foreach (var (request, ask) in sRequests)
        {
            var result = new TaskCompletionSource<bool>();
            App.Post(() => ask(result.SetResult));
            bool isDone = TestGame.Wait(result.Task);
            string after = Snapshot();
            // The name of the request, its result and the state are joined into one text, so that
            // a failure tells which request caused it and what changed.
            Assert.Equal($"{request}: done False\n{before}", $"{request}: done {isDone}\n{after}");
        }
    }

    /// <summary>
    /// The first row edits the player's own name and the second the name of a pet. The old names
    /// come from the avatar and from the custom data set below.
    /// </summary>
    [Theory]
    [InlineData("PlayerBadge", "Mop")]
    [InlineData("PetNameBone", "Pip")]
    public void A_name_that_could_not_be_saved_is_replaced_by_the_old_one(string cell, string name)
    {
        TestGame.Boot();
        NetworkTrouble.IsOffline = true;
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLProtoPlayerGame(new() { Wallet = { ["IGP-002"] = 1 } });
        VLSDKManager.CurrentPlayerGame!.SetCustomInfo("IGP-002", CustomPetInfo.ToJsonString("Pip"));
        Game.PlayerPetManager = new PetManager(new GameConfigData().petConfigData);
        Game.GetMyProfile().Avatar = new Avatar { DisplayName = "Mop" };
        var badge = Content.Get<Template>(cell)!.Make(Quorrels.Elements.Find("Root"));
        // Only a cell with a PetNameField has to be told which pet it shows. The other cell skips
        // this.
        badge.Get<PetNameField>()?.Show(Game.PlayerPetManager.GetPet("IGP-002")!);
        App.Advance(0.1f);
        var field = badge.GetAllBelow<InputField>(includeInactive: true).First();
        // Imitates typing: the text is put into the field without raising its events, and then
        // Ended is called by hand as if the player had finished.
        field.SetSilently("Rex");
        App.Post(() => field.Ended!("Rex"));
        // The field contains "Rex" when the request starts, so the old name can only appear by
        // being put back.
        TestGame.Until(() => field.Text == name);
    }

    /// <summary>The player's look and data, the blocked players and the friendships, as text.</summary>
    static string Snapshot()
    {
        var record = ((VLProtoPlayerGame)VLSDKManager.CurrentPlayerGame!).GetPlayerGame();
        var blocked = VLSDKManager.Instance.BlockedList!.Select(player => $"{player.playerId} is blocked");
        // Lists the state of all three names, so that a friendship that begins, ends or is
        // answered changes the text.
        var friends = ((string[])["Bob", "Cat", "Dan"]).Select(name => $"{name} {Friendship.StateWith(name)}");
        return $"{Game.GetMyProfile().Avatar!.ToSFS()}\n{record}\n{string.Join(' ', blocked)}\n{string.Join(' ', friends)}";
    }

    static VLUser UserNamed(string name) => new() { playerId = name, displayName = name };
}
