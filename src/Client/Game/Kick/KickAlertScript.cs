/*
 * Shows the banner when a vote starts and hides it when the vote ends, listening to GameManager's
 * events only while enabled. The start event merely gives the signal: whom the vote is against is
 * read from the room's state, which must therefore hold the vote before the event is raised.
 */
using System.Globalization;

namespace Client;

/// <summary>Banner that announces a vote to kick somebody, in modes where such votes also appear during play.</summary>
public sealed class KickAlertScript : Component
{
    static KickAlertScript? sInstance;

    /// <summary>False switches the banner off, whatever the mode.</summary>
    [Field] bool isUIForMM = true;
    [Field] Node mContainer = null!;
    [Field] Label? mPreMessage;
    [Field] Label mMessage = null!;
    [Field] PlayerIcon mIcon = null!;

    public static KickAlertScript? Instance => sInstance.IsAlive() ? sInstance : null;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        sInstance = this;
        Enabled = isUIForMM && MatchTraits.Current.VotesInPlay;
    }

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        // Once unsubscribed, the banner would miss the end of the vote and stay visible.
        Hide();
    }

    protected override void OnDestroyed()
    {
        // A newer banner may have taken the field already, and must keep it.
        if (sInstance == this) sInstance = null;
    }

    public void Hide() => mContainer.Active = false;

    public void ListenToEvents(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is VoteKickEndedEvent) Hide();
        if (gameEvent is not VoteKickStartedEvent) return;
        if (Game.GameData.Game is not { KickByVotesState: { } vote } room) return;
        if (room.FindPlayer(vote.ToPlayer) is not { } target) return;
        // The target, eliminated players and spectators don't see the banner. For them this also
        // hides one left from an earlier vote.
        mContainer.Active = !target.IsMe && Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false };
        ShowMessage(Label.Escape(target.Avatar?.DisplayName ?? ""));
        mIcon.SetPlayerColor(target.Avatar?.Color);
    }

    void ShowMessage(string name)
    {
        string sentence = QZ_UI_Screen_Strings.KICK_VOTE_BEGUN;
        if (mPreMessage == null)
        {
            mMessage.Text = string.Format(CultureInfo.InvariantCulture, sentence, name);
            return;
        }
        // The icon of the player's head is part of the sentence, right before the name.
        int nameStart = Math.Max(0, sentence.IndexOf('{'));
        // With "Kick {0}?", nameStart is 5: this label gets "Kick " and the other formats "{0}?".
        // Without a placeholder, IndexOf gives -1, which becomes 0, so the whole sentence goes
        // into the second label.
        mPreMessage.Text = sentence[..nameStart];
        mMessage.Text = string.Format(CultureInfo.InvariantCulture, sentence[nameStart..], name);
    }
}
