namespace Client;

/// <summary>A message about the result of a duel of marbles.</summary>
public sealed class MarbleUpdates : RoundToast
{
    [Field] Label mWinnerName = null!, mLoserName = null!;
    [Field] Image mWinnerMarble = null!, mLoserMarble = null!;
    [Field] Sprite mBlueMarble = null!, mRedMarble = null!;

    /// <summary>Shows winner and loser. The colours of their marbles are random.</summary>
    public void Initialize(string winnerPlayerName, string loserPlayerName)
    {
        mWinnerName.Text = winnerPlayerName;
        mLoserName.Text = loserPlayerName;
        bool isBlue = App.Random.Next(2) == 0;
        mWinnerMarble.Sprite = isBlue ? mBlueMarble : mRedMarble;
        mLoserMarble.Sprite = isBlue ? mRedMarble : mBlueMarble;
    }
}
