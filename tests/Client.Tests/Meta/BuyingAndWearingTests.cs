/*
 * Checks what happens to money and outfits when a purchase or a change of clothes is refused,
 * fails or is still pending. Each test puts a wallet or an equipment record into the SDK and then
 * calls the handlers that the game uses. The constructor runs the game on a temporary content
 * folder whose only file is a bare screen manager, so there is no catalogue of items. Calls that
 * answer later are posted to the game, and TestGame.Wait runs it until their task is complete.
 * Dispose has to restore the catalogue for other tests.
 */
using Engine;
using Protocol.Rooms.Classic;
using Tarsel.Utils;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class BuyingAndWearingTests : IDisposable
{
    /// <summary>
    /// The manager needs a root canvas for its screens. Nothing else is defined here.
    /// </summary>
    const string kManager = """<Node name="Screens"><UIManager rootCanvas="#Root"/><Node name="Root" rect="stretch"><Canvas/></Node></Node>""";

    readonly DirectoryInfo mContent = Directory.CreateTempSubdirectory("quorrels-prices-");
    readonly TestGame mGame;

    /// <summary>
    /// The order matters. The file has to exist before the game reads the folder, and the screen
    /// manager has to be made before the other managers start.
    /// </summary>
    public BuyingAndWearingTests()
    {
        Directory.CreateDirectory(Path.Combine(mContent.FullName, "screens"));
        File.WriteAllText(Path.Combine(mContent.FullName, "screens", "Manager.xml"), kManager);
        mGame = new TestGame(mContent.FullName);
        Content.Get<Template>("Manager")!.Make();
        TestGame.StartManagers();
    }

    public void Dispose()
    {
        // The game is disposed before the folder it reads from is deleted.
        mGame.Dispose();
        mContent.Delete(recursive: true);
        // The catalogue is read only once for all tests. Other tests need the real one, so a game with the real content reads it again.
        using (TestGame.BeforeTest()) GameElementManager.Reload();
    }

    /// <summary>
    /// The item costs 100 tickets or 30 gems. With 99 tickets, 29 gems lead to a refusal, while 30
    /// are just enough for the offer to pay with gems.
    /// </summary>
    [Theory]
    [InlineData(100, 0, VLPurchaseFailureReason.PurchasingUnavailable)] // enough tickets, but the shop doesn't know the item
    [InlineData(99, 29, VLPurchaseFailureReason.InsufficientFunds)]
    [InlineData(99, 30, null)] // no answer yet: the player first has to agree to pay with gems
    public void A_player_short_of_tickets_is_offered_to_pay_with_gems_only_if_they_suffice(int tickets, int gems, VLPurchaseFailureReason? answer)
    {
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { Wallet = new() { ["ticket"] = tickets, ["gem"] = gems } };
        var item = new GameElement { Id = "no such thing", Currencies = [new() { Type = "ticket", Value = 100 }, new() { Type = "gem", Value = 30 }] };
        VLPurchaseFailureReason? result = null;
        // The result stays null as long as the callback is not called, which is how the test
        // recognises the open question to the player.
        new Node("Price").Add<PurchaseScript>().CheckAndPurchasePart(item, itemName: "", (_, reason, _) => result = reason);
        Assert.Equal(answer, result);
    }

    [Theory]
    [InlineData(25, true)]
    [InlineData(24, false)]
    public void A_price_that_equals_the_players_gold_can_be_paid(int gold, bool isEnough)
    {
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { Wallet = new() { ["gold"] = gold } };
        var price = new GameElementCurrency { Type = "gold", Value = 25 };
        var item = new GameElement { Id = "no such thing", Currencies = [price] };
        // Two separate checks of the same price have to agree, the one of the purchase handler and
        // the one for gold below.
        Assert.Equal(isEnough, new GameCurrencyPurchaseHandler(PurchaseManager.Instance).CanPurchase(item, "gold") == PurchaseCheckStatus.CanPurchase);
        bool? result = null;
        GoldRequestHandler.Instance.CheckFundsForPurchase(price, canPay => result = canPay, showExchangePopup: false);
        Assert.Equal(isEnough, result);
    }

    /// <summary>
    /// The first attempt fails offline with an unknown result, and the second is made with an empty
    /// wallet. An ordinary item is still tried again, but a crate slot is refused for lack of
    /// funds.
    /// </summary>
    [Theory]
    [InlineData(null, VLPurchaseFailureReason.Unknown)] // the wallet may be empty because the first attempt was paid
    [InlineData(0, VLPurchaseFailureReason.InsufficientFunds)] // by now the slot may contain another crate
    public void A_purchase_without_a_response_can_be_repeated_except_for_a_crate_slot(int? slot, VLPurchaseFailureReason answer)
    {
        TestGame.GoOffline();
        var handler = new GameCurrencyPurchaseHandler(PurchaseManager.Instance);
        Assert.Equal(VLPurchaseFailureReason.Unknown, Buy(gems: 5));
        Assert.Equal(answer, Buy(gems: 0));

        // Makes one attempt to buy an item for 5 gems with the given wallet and returns the reason
        // for its failure. The handler is shared by both attempts, so it can remember the first.
        VLPurchaseFailureReason Buy(int gems)
        {
            VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { Wallet = new() { ["gem"] = gems } };
            var heard = new TaskCompletionSource<VLPurchaseFailureReason>();
            App.Post(() => handler.Purchase(new()
            {
                item = new GameElement { Id = "no such thing", Currencies = [new() { Type = "gem", Value = 5 }] },
                currencyTypeUsed = "gem",
                context = slot is { } index ? new() { ["slotIndex"] = index } : null,
                callback = response => heard.SetResult(response.FailureReason),
            }));
            return TestGame.Wait(heard.Task);
        }
    }

    [Fact]
    public void An_outfit_that_could_not_be_saved_is_not_reported_as_worn()
    {
        TestGame.GoOffline();
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame("me", VLConstants.ClientGameId);
        var game = GameManager.GetInstance();
        game.GetMyProfile().Avatar = new Avatar { Hat = "IGH-001", Color = 3 };
        var avatar = new TaskCompletionSource<Avatar>();
        // Offline the request fails, and the callback has to report the outfit that is still worn,
        // not the one that was wanted.
        App.Post(() => game.UpdateHat(new PartInfo { Id = "IGH-004" }, avatar.SetResult));
        Assert.Equal("IGH-001", TestGame.Wait(avatar.Task).Hat);
        avatar = new();
        App.Post(() => game.UpdatePlayerColor(new ColorInfo { Id = 8 }, avatar.SetResult));
        Assert.Equal(3, TestGame.Wait(avatar.Task).Color);
        // The profile itself must be unchanged too, not only the avatars passed to the callbacks.
        Assert.Equal(("IGH-001", 3), (game.GetMyProfile().Avatar!.Hat, game.GetMyProfile().Avatar!.Color));
    }

    [Fact]
    public void Choosing_a_colour_keeps_a_hat_whose_request_is_still_pending()
    {
        Device.Network = Network.None;
        // Requests to the backend don't fail yet. They wait until the address of the server is known.
        var knownAddress = ServerAddress.Ready;
        var search = new TaskCompletionSource();
        // As long as this task is open, both requests are held back, so the test can look at the
        // record between sending and failure.
        ServerAddress.Ready = search.Task;
        var record = new VLPlayerGame("me", VLConstants.ClientGameId);
        VLSDKManager.Instance.SDK.CurrPlayerGame = record;
        var game = GameManager.GetInstance();
        game.GetMyProfile().Avatar = new Avatar { Hat = "IGH-001", Color = 3 };
        var hat = new TaskCompletionSource<Avatar>();
        var color = new TaskCompletionSource<Avatar>();
        // Both changes are made in one posted action, so the colour is chosen while the hat is
        // still unconfirmed.
        App.Post(() =>
        {
            game.UpdateHat(new PartInfo { Id = "IGH-004" }, hat.SetResult);
            game.UpdatePlayerColor(new ColorInfo { Id = 8 }, color.SetResult);
        });
        App.Advance(0.02f);
        // Read now, because the failures that follow may change the record again. A colour request
        // built on the saved avatar would have put back the old hat.
        var requested = (record.GetEquippedItemWithSlot("hat")?.ItemId, record.GetEquippedItemWithSlot("color")?.ItemId);
        // Now both requests fail.
        TestGame.GoOffline();
        ServerAddress.Ready = knownAddress;
        // Cancelling ends the wait for the address, so both requests can go on and fail.
        search.SetCanceled();
        TestGame.Wait(hat.Task);
        TestGame.Wait(color.Task);
        // Compared only at the end, after both requests have finished and the shared address task
        // has been put back.
        Assert.Equal(("IGH-004", "8"), requested);
    }
}
