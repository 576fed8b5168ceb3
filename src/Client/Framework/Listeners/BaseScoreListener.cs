using System.Globalization;

namespace Client;

/// <summary>Base class for a display of a score.</summary>
public abstract class BaseScoreListener : ActorComUpdatedListener
{
    [Field] protected Label? txtPlayerName;
    [Field] protected Label txtCoins = null!;
    protected int baseScore;

    public virtual void Init(Protocol.Rooms.Actor squad, string squadId) { }

    /// <summary>Adds <paramref name="newScore"/> to the score, and shows the sum.</summary>
    public virtual void UpdateScore(int newScore)
    {
        baseScore += newScore;
        txtCoins.Text = baseScore.ToString(CultureInfo.InvariantCulture);
    }
}
