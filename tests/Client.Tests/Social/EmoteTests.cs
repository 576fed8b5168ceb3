using Api;
using VelMora.Core.Models;

namespace Client.Tests;

/// <summary>Positions of the emotes on the emote wheel.</summary>
public sealed class EmoteTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Emotes_keep_their_places_whatever_order_the_record_has_them_in()
    {
        var worn = new[] { ("emote_10", "last"), ("hat", "fish"), ("emote_2", "second"), ("emote_0", "first") };
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame
        {
            PlayerInventory = new Inventory { Equipped = { worn.Select(thing => new EquippedItem { Slot = thing.Item1, ItemId = thing.Item2 }) } },
        };
        var emotes = new EmoteManager(new EmoteConfigData());
        Assert.Equal(["first", "second", "last"], emotes.GetEquippedEmotes().Values);
        Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(emotes.IsEmoteSlotUsed));
    }
}
