namespace QZ_MiniTasks.Gramophone;

/// <summary>Mini-game in which the player winds up a gramophone or stirs candy, without letting go.</summary>
public sealed class GPGameManager : QZMiniTaskBaseDetails
{
    public void Complete() => Host.EndMiniTask(delay: 0.5f);
}
