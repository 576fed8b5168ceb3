using Engine;
using Protocol.Rooms;
using Quorrels;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

public sealed class PhraseTests : StagedHunt
{
    /// <summary>Ann is the only other player with a hero. Once she is named in the first gap, the second one offers all other heroes.</summary>
    [Fact]
    public void A_chat_phrase_does_not_name_the_same_hero_twice()
    {
        Enter(GameMode.MURDER_MYSTERY, journal: null, MakePlayer("Mop", PlayerRole.PUMBLE, x: -1.5f),
            begin: StartDiscussionTimer, GameStatus.MEETING_DISCUSSION);
        ReadHeroes();
        Game.HeroManager!.AddInventory(VLSDKManager.Instance.SDK.CurrPlayerGame!);
        // This is ROCCO.
        Room.FindPlayer("Ann")!.Hero = new() { heroAvatarId = "IGS-1-1" };
        InputQueue.Post(new(InputKind.KeyDown, Text: "Enter"));
        TapNode("Handle"); // opens the drawer with the phrases
        TapLabel("WHO?");
        TapLabel("I saw (A) near (B).");
        TapNode("OptionROCCO");
        App.Advance(1);
        Assert.NotNull(Elements.Find("OptionZUZU"));
        Assert.Null(Elements.Find("OptionROCCO"));

        void StartDiscussionTimer() => Room.Timers = TimersOf((TimerType.STATUS_CHANGE_IN, 30.5f));

        static void TapNode(string name)
        {
            App.Advance(1);
            Hand.Tap(Elements.MiddleOf(Elements.Find(name)!));
        }

        static void TapLabel(string text)
        {
            App.Advance(1);
            var label = Elements.Visible().FindLast(node => node.Get<Label>()?.Text == text)!;
            Hand.Tap(Elements.MiddleOf(label));
        }
    }
}
