namespace QZ_MiniTasks;

/// <summary>Mini-game in which the player wipes a mirror clean to get rid of a monster. Fixes half of a sabotage.</summary>
public sealed class MSGameManager : QZMiniTaskBaseDetails
{
    [Field] List<MSMirror> mGameUIVariants = [];

    MSMirror? m_selectedVariant;

    protected override void OnEnabled() => Host.OnMiniTaskStarted += OnTaskStarted;

    protected override void OnDisabled()
    {
        if (QZ_MiniTasksManager.mInstance is { } host) host.OnMiniTaskStarted -= OnTaskStarted;
        m_selectedVariant?.Node.Active = false;
    }

    public void OnTaskStarted(string? locationId)
    {
        var place = Enum.TryParse<QZ_MiniTaskLocationId>(locationId, out var known) ? known : QZ_MiniTaskLocationId.Loc_2;
        m_selectedVariant = mGameUIVariants[(int)place];
        m_selectedVariant.Node.Active = true;
        m_selectedVariant.Initialize(() => Host.EndMiniTask(delay: 1));
    }
}
