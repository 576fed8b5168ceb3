/*
 * Turns events of the coin game into short on-screen messages. CoinFrenzyGridManager names an
 * occasion, for which ConsoleFeedback picks a random phrase, or calls AskIfSure and Approve for
 * fixed ones. Both ways end in Say, and no state is kept, so the caller limits how often comments
 * appear.
 */
namespace Client;

/// <summary>Occasions for a comment on the player's choice or jump.</summary>
public enum GFG_CONSOLE_MSG_TYPE
{
    /// <summary>
    /// A crash on a tile of type MAX is CollideMax; on other tiles it is Collide.
    /// </summary>
    OutOfRange, DragTimeOut, DragEdit, AvgSelection, LowSelection, MaxSelection, NoSelection, Collide, CollideMax, GetLowCoin, GetAvgCoin, GetMaxCoin,
}

/// <summary>Comments on the player's choices and jumps, with a random phrase for each occasion.</summary>
static class CoinComments
{
    const float kMessageTime = 2;
    /// <summary>
    /// Also among the DragEdit phrases, so either can appear at random after a changed choice.
    /// </summary>
    const string kSure = "You sure?", kBetter = "That’s better!";

    /// <summary>
    /// Each occasion passed to ConsoleFeedback needs an entry with at least one phrase, or the
    /// lookup throws. The phrases are also the translation terms.
    /// </summary>
    static readonly Dictionary<GFG_CONSOLE_MSG_TYPE, string[]> sWords = new()
    {
        [GFG_CONSOLE_MSG_TYPE.OutOfRange] = ["Not it, chief! Try again", "Try again!", "Didn’t catch that, try again!"],
        [GFG_CONSOLE_MSG_TYPE.DragTimeOut] = ["Hurry! Time’s almost up!", "Hurry!"],
        [GFG_CONSOLE_MSG_TYPE.DragEdit] = ["Selection changed!", kBetter, kSure],
        [GFG_CONSOLE_MSG_TYPE.AvgSelection] = ["Ready!", "Good choice"],
        [GFG_CONSOLE_MSG_TYPE.LowSelection] = ["Ready!"],
        [GFG_CONSOLE_MSG_TYPE.MaxSelection] = ["Ready!", "Bold choice!"],
        [GFG_CONSOLE_MSG_TYPE.NoSelection] = ["Time up, slowpoke!"],
        [GFG_CONSOLE_MSG_TYPE.Collide] = ["Bump!", "Ow, that’s gotta hurt!", "Ouch! better luck next time!", "Ow! missed!", "Jump, don’t bump!"],
        [GFG_CONSOLE_MSG_TYPE.CollideMax] = ["Don’t be greedy!", "Ouch! Greedy much?"],
        [GFG_CONSOLE_MSG_TYPE.GetLowCoin] = ["Not bad"],
        [GFG_CONSOLE_MSG_TYPE.GetAvgCoin] = ["Nice one!"],
        [GFG_CONSOLE_MSG_TYPE.GetMaxCoin] = ["Well done!", "Greed intensifies!", "That’s a lot of gold!"],
    };

    public static void ConsoleFeedback(GFG_CONSOLE_MSG_TYPE type)
    {
        string[] words = sWords[type];
        // The upper bound is exclusive: three phrases give 0 to 2.
        Say(words[Random.Shared.Next(words.Length)]);
    }

    public static void AskIfSure() => Say(kSure);

    /// <summary>Praises a player who has changed their mind after being asked.</summary>
    public static void Approve() => Say(kBetter);

    static void Say(string term) =>
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(ScriptLocalization.Get(term), showDelay: 0, kMessageTime, shouldFlashText: false);
}
