/*
 * Checks how the client's record of a player changes through local edits, server responses and
 * requests that fail. Some tests need only a record in memory. Those that go through the SDK
 * create a TestGame first, and take it offline where a request has to fail. WithCap supplies the
 * common starting point for the tests about worn items and pets: a hat and a cap are owned, and
 * the cap is worn.
 */
using Api;
using Engine;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>Tests the client's copy of the player's data.</summary>
public sealed class RecordTests
{
    /// <summary>
    /// The rows in turn: a first answer is stored, a newer one replaces it, an empty object leaves
    /// the old data alone, and text that isn't JSON is ignored.
    /// </summary>
    [Theory]
    [InlineData("", """{"tour": 3}""", """{"tour": 3}""")]
    [InlineData("""{"tour": 3}""", """{"tour": 4}""", """{"tour": 4}""")]
    [InlineData("""{"tour": 3}""", "{}", """{"tour": 3}""")]
    [InlineData("", "<html>busy</html>", "")]
    public void Custom_data_of_a_player_survives_empty_and_broken_responses(string kept, string answer, string expected)
    {
        var record = new VLProtoPlayerGame(new PlayerGame(), encrypted: null, kept);
        record.SetCustomData(answer);
        Assert.Equal(expected, record.GetCustomDataAsJson());
    }

    /// <summary>
    /// The crown isn't owned, so the cap stays on. An empty item takes the cap off, but leaves an
    /// entry with an empty id rather than none. The colour and the default skin are accepted
    /// although the inventory doesn't list them.
    /// </summary>
    [Theory]
    [InlineData("hat", "head", "hat")]
    [InlineData("crown", "head", "cap")]
    [InlineData("", "head", "")]
    [InlineData("red", "color", "red")]
    [InlineData("IGSK-12-DEFAULT", "skin", "IGSK-12-DEFAULT")]
    public void Only_owned_items_can_be_worn_except_colours_and_the_default_skin(string item, string slot, string worn)
    {
        var record = WithCap();
        record.AddOrUpdateEquippedItem(item, slot);
        Assert.Equal(worn, record.GetEquippedItemWithSlot(slot)?.ItemId);
    }

    /// <summary>
    /// The hat is owned, so only the missing server can prevent the change. The cap must still be
    /// on the head, and the colour slot, which was empty before, must stay empty.
    /// </summary>
    [Fact]
    public void Items_that_the_server_has_not_saved_are_not_worn()
    {
        using var game = new TestGame();
        TestGame.GoOffline();
        var record = WithCap();
        var response = TestGame.Wait(VLSDKManager.Instance.SDK.Records.EquipWithItems(
            "me", VLConstants.ClientGameId, record, new Dictionary<string, string> { ["head"] = "hat", ["color"] = "red" }));
        Assert.Equal((ErrorCode.ServiceUnavailable, "cap", null),
            (response.Status, record.GetEquippedItemWithSlot("head")?.ItemId, record.GetEquippedItemWithSlot("color")));
    }

    /// <summary>
    /// The row with null covers a pet without a name: after the failure it must still have none,
    /// not "Max".
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("Rex")]
    public void A_pet_keeps_its_name_if_the_server_has_not_saved_another(string? name)
    {
        using var game = new TestGame();
        TestGame.GoOffline();
        var record = WithCap();
        if (name is not null)
            record.SetCustomInfo("pet", name);
        // The update below is given no record, so the one to check has to be the SDK's current
        // one.
        VLSDKManager.Instance.SDK.CurrPlayerGame = record;
        var answer = new TaskCompletionSource<VLAPIResponse<VLPlayerGame>>();
        VLSDKManager.Instance.UpdatePlayerGameCustomInfo(
            "me", VLConstants.ClientGameId, new Dictionary<string, string> { ["pet"] = "Max" }, answer.SetResult);
        Assert.Equal(ErrorCode.ServiceUnavailable, TestGame.Wait(answer.Task).Status);
        Assert.Equal(name, record.GetCustomInfo("pet"));
    }

    /// <summary>
    /// Gold rises from 100 to 130 and counts as 30. The token is missing from the first wallet, so
    /// all 3 are a gain. Gems fall from 5 to 2, and a loss is not listed.
    /// </summary>
    [Fact]
    public void Rewards_whose_response_got_lost_are_derived_from_the_gains_of_the_next_wallet()
    {
        using var game = new TestGame();
        var sdk = VLSDKManager.Instance.SDK;
        sdk.CurrPlayerGame = new VLPlayerGame("me", VLConstants.ClientGameId) { Wallet = new() { ["gold"] = 100, ["gem"] = 5 } };
        // Must be created between the two assignments, since it compares the wallet of this moment
        // with the current one when GetGains is called.
        var before = new WalletBefore();
        sdk.CurrPlayerGame = new VLPlayerGame("me", VLConstants.ClientGameId) { Wallet = new() { ["gold"] = 130, ["gem"] = 2, ["token"] = 3 } };
        Assert.Equal("gold 30, token 3", string.Join(", ", before.GetGains().Select(gain => $"{gain.ItemId} {gain.Quantity}")));
    }

    [Fact]
    public void An_account_brings_its_country_to_another_computer()
    {
        using var game = new TestGame();
        Tarsel.LocalStorage.InitializeProvider();
        TestGame.GoOffline();
        VLSDKManager.Instance.SDK.CurrPlayerProfile = new VLPlayerProfile { playerId = "me", country = "PT" };
        // Takes effect at once, since the profile already contains a country.
        GameManager.GetInstance().FetchCountryDetails().Forget();
        Assert.Equal("PT", CountryFlagDetailManager.CurrentSelectedCountry);
    }

    /// <summary>
    /// A sum equal to the price is enough, as with 50 gold, and one more is too much. Four gems
    /// can't be paid with gold. A currency that the wallet lacks is refused even at a price of 0.
    /// </summary>
    [Theory]
    [InlineData("gold", 50, true)]
    [InlineData("gold", 51, false)]
    [InlineData("gem", 3, true)]
    [InlineData("gem", 4, false)]
    [InlineData("coins", 0, false)]
    public void A_price_needs_the_whole_sum_in_its_own_currency(string currency, int price, bool isEnough) =>
        Assert.Equal(isEnough, new ProfileStats(new VLPlayerGame { Wallet = new() { ["gold"] = 50, ["gem"] = 3 } }).HasEnoughOfCurrency(currency, price));

    /// <summary>
    /// Each of the four stored sections is read back through its own getter, so a section that gets
    /// lost in the conversion makes the test fail.
    /// </summary>
    [Fact]
    public void The_first_player_data_takes_over_what_an_earlier_version_has_stored()
    {
        var record = new VLProtoPlayerGame(VLPlayerGameBuilder.BuildPlayerGameObject("me", () => new Dictionary<string, object?>
        {
            ["stats"] = new Dictionary<string, object?> { ["xp"] = 10 },
            ["wallet"] = new Dictionary<string, int> { ["gold"] = 50 },
            ["owned"] = new List<string> { "hat" },
            ["equipped"] = new List<EquippedItem> { new() { Slot = "head", ItemId = "hat" } },
        }));
        Assert.Equal((10, 50, true, "hat"),
            (record.GetStat("xp"), record.GetWalletValue("gold"), record.IsItemOwned("hat"), record.GetEquippedItemWithSlot("head")?.ItemId));
    }

    /// <summary>The data of a player who owns a hat and a cap, and wears the cap.</summary>
    static VLProtoPlayerGame WithCap() => new(new PlayerGame
    {
        Inventory = new Inventory { Items = { "hat", "cap" }, Equipped = { new EquippedItem { Slot = "head", ItemId = "cap" } } },
    });
}
