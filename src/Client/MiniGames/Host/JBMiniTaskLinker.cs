namespace QZ_MiniTasks;

/// <summary>How the prison's first panels were listed; today a <see cref="QZMiniTaskLinker"/> says it.</summary>
public sealed class JBMiniTaskLinker
{
    public JBMiniTasks TaskName;
    public QZMiniTaskBaseDetails? TaskParentObject;
    public bool isSabotage;
}
