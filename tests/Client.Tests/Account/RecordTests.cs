using Api;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class RecordTests
{
    [Theory]
    [InlineData("", """{"tour": 3}""", """{"tour": 3}""")]
    [InlineData("""{"tour": 3}""", """{"tour": 4}""", """{"tour": 4}""")]
    [InlineData("""{"tour": 3}""", "{}", """{"tour": 3}""")]
    [InlineData("", "<html>busy</html>", "")]
    public void What_the_game_keeps_with_a_record_is_lost_to_no_empty_or_broken_answer(string kept, string answer, string expected)
    {
        var record = new VLProtoPlayerGame(new PlayerGame(), null, kept);
        record.SetCustomData(answer);
        Assert.Equal(expected, record.GetCustomDataAsJson());
    }

    [Fact]
    public void A_first_record_takes_over_what_an_earlier_game_has_kept()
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
}
