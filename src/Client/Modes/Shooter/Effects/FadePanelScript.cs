/*
 * Sets the alpha once on the first frame, then raises it to 1 at a status update that finds the
 * match begun; nothing here lowers it again.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Hides its node until the match is about to begin.</summary>
public sealed class FadePanelScript : GameStateActorListener
{
    FadeGroup canvasGroup = null!;

    bool HasBegun => gm.IsPWTutorial || gm.GameData.State.MatchStatus() is Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME;

    protected override void OnCreated() => canvasGroup = Node.Get<FadeGroup>() ?? Node.Add<FadeGroup>();

    /// <summary>
    /// Shows the panel at once if the status changed before it existed.
    /// </summary>
    protected override void OnFirstFrame() => canvasGroup.Alpha = HasBegun ? 1 : 0;

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.STATUS && HasBegun) canvasGroup.Alpha = 1;
    }
}
