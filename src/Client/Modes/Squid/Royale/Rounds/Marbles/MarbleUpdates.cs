namespace Client;

/// <summary>The news of one match of marbles.</summary>
public sealed class MarbleUpdates : RoundToast
{
    [Field] Label mWinnerName = null!, mLoserName = null!;
    [Field] Image mWinnerMarble = null!, mLoserMarble = null!;
    [Field] Sprite mBlueMarble = null!, mRedMarble = null!;

    /// <summary>Nobody remembers which colour they had.</summary>
    public void Initialize(string winnerPlayerName, string loserPlayerName)
    {
        (mWinnerName.Text, mLoserName.Text) = (winnerPlayerName, loserPlayerName);
        bool isBlue = App.Random.Next(2) == 0;
        (mWinnerMarble.Sprite, mLoserMarble.Sprite) = isBlue ? (mBlueMarble, mRedMarble) : (mRedMarble, mBlueMarble);
    }
}
