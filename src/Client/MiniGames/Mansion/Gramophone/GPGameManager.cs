namespace QZ_MiniTasks.Gramophone;

/// <summary>Wind it up, in one go.</summary>
public sealed class GPGameManager : QZMiniTaskBaseDetails
{
    public void Complete() => Host.EndMiniTask(0.5f);
}
