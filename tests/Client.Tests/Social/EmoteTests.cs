/*
 * Checks that equipped emotes are ordered by the number in their slot name, and that other
 * equipped items are left out.
 */
using Api;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class EmoteTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Emotes_keep_their_slots_whatever_their_order_in_the_players_data()
    {
        // As text, "emote_10" would come before "emote_2", so this order shows whether the slots
        // are compared as numbers.
        EquippedItem[] worn =
        [
            new() { Slot = "emote_10", ItemId = "last" },
            new() { Slot = "hat", ItemId = "fish" },
            new() { Slot = "emote_2", ItemId = "second" },
            new() { Slot = "emote_0", ItemId = "first" },
        ];
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { PlayerInventory = new Inventory { Equipped = { worn } } };
        var emotes = new EmoteManager(new EmoteConfigData());
        Assert.Equal(["first", "second", "last"], emotes.GetEquippedEmotes().Values);
        // Slot 1 is free: the emotes occupy 0, 2 and 10.
        Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(emotes.IsEmoteSlotUsed));
    }
}
