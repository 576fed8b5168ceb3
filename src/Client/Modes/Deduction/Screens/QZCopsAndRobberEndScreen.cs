/*
 * Plays the final scene as a timed coroutine, one for each winning side. InitializeEndScreen hides
 * what an earlier call may have left, splits the players by role and starts the coroutine. Both
 * coroutines fill prepared places through Show and call onShowHeaderTxt once their winners have
 * begun to appear. If the cops win, the captured robbers and the falling cage follow after that
 * call.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The result of cops and robbers: the robbers dance in the yard, or a cage falls over them.</summary>
public sealed class QZCopsAndRobberEndScreen : Component
{
    const int kMaxCaged = 5;
    const float kFadeInTime = 0.5f, kCageDelay = 0.75f;

    [Field] FadeGroup mContentCG = null!;
    [Field] Node mRobberWinScreen = null!, mCopsWinScreen = null!, m_cellHolder = null!;
    [Field] List<QZPlayerSpineAndName> mRobbers = [], mCopPlayersSpine = [], mCapturedPlayers = [];
    [Field] Skeleton mCellFront = null!, mCellBack = null!;

    public void InitializeEndScreen(bool didRobberWin, List<Player> allPlayers, Action onShowHeaderTxt)
    {
        // Show only touches places that get a player, so the unused ones must be hidden here.
        foreach (var place in mRobbers.Concat(mCopPlayersSpine).Concat(mCapturedPlayers)) place.Node.Active = false;
        mRobberWinScreen.Active = didRobberWin;
        mCopsWinScreen.Active = !didRobberWin;
        m_cellHolder.Active = false;
        mContentCG.Alpha = 0;
        mContentCG.FadeTo(1, kFadeInTime);
        // True sorts after false, so descending order puts the local player first, and the others
        // keep their order. That way the local player gets a place even if there are more players
        // than places.
        var robbers = allPlayers.Where(player => player.IsPumble).OrderByDescending(player => player.IsMe).ToList();
        var cops = allPlayers.Where(player => player.IsDevil).OrderByDescending(player => player.IsMe).ToList();
        Run(didRobberWin ? ShowRobberWinAnim(robbers, onShowHeaderTxt) : ShowCopWinAnim(cops, robbers, onShowHeaderTxt));
    }

    /// <summary>
    /// Pairs places and players by index and leaves out the surplus of either list.
    /// </summary>
    static void Show(List<QZPlayerSpineAndName> places, List<Player> players, string skin, string clip, bool loop, bool names, bool pets)
    {
        for (int i = 0; i < Math.Min(places.Count, players.Count); i++)
        {
            var place = places[i];
            var player = players[i];
            // Staggers the figures: the first starts at once, the fourth after 0.18 s. Both
            // variables are declared inside the loop, so each callback keeps its own pair.
            place.FadeInOutCharacter(showCharacter: true, fadeTime: 0.3f, delay: 0.06f * i,
                () => place.SetPlayerSkinAndAnimState(player, skin, clip, loop, names, pets));
        }
    }

    IEnumerator ShowRobberWinAnim(List<Player> robbers, Action onShowHeaderTxt)
    {
        // Waits until the screen has faded in. With the next second, the header comes after 1.5 s,
        // as it does when the cops win.
        yield return Wait.Seconds(kFadeInTime);
        Show(mRobbers, robbers, "robber", "robber_win_loop", loop: true, names: true, pets: false);
        yield return Wait.Seconds(1);
        onShowHeaderTxt();
    }

    IEnumerator ShowCopWinAnim(List<Player> cops, List<Player> robbers, Action onShowHeaderTxt)
    {
        Show(mCopPlayersSpine, cops, "cop_cop", "cop_idle2", loop: true, names: true, pets: true);
        yield return Wait.Seconds(1.5f);
        onShowHeaderTxt();
        // Nobody to cage, so the scene ends with the header.
        if (robbers.Count == 0) yield break;
        Show(mCapturedPlayers, [.. robbers.Take(kMaxCaged)], "robber_captured", "eject2", loop: false, names: false, pets: true);
        yield return ShowCellFallAnim();
    }

    IEnumerator ShowCellFallAnim()
    {
        yield return Wait.Seconds(kCageDelay);
        // Activated only now, so that the cage isn't visible before it falls.
        m_cellHolder.Active = true;
        mCellBack.Play(track: 0, "cell_back_fall", loop: false);
        mCellFront.Play(track: 0, "cell_front_fall", loop: false);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Door_Open");
    }
}
