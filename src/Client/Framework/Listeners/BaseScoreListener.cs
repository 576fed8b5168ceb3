using System.Globalization;

namespace Client;

/// <summary>Base class for a display that adds up the score of a player or squad.</summary>
public abstract class BaseScoreListener : ActorComUpdatedListener
{
    [Field] protected Label? txtPlayerName;
    [Field] protected Label txtCoins = null!;
    protected int baseScore;

    public virtual void Init(Protocol.Rooms.Actor squad, string squadId) { }

    public virtual void UpdateScore(int newScore)
    {
        baseScore += newScore;
        txtCoins.Text = baseScore.ToString(CultureInfo.InvariantCulture);
    }
}
