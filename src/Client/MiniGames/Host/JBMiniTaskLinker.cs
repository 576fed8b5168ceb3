namespace QZ_MiniTasks;

/// <summary>Assigns a panel to a mini-game of the prison. Unused: <see cref="QZMiniTaskLinker"/> has taken its place.</summary>
public sealed class JBMiniTaskLinker
{
    public JBMiniTasks TaskName;
    public QZMiniTaskBaseDetails? TaskParentObject;
    public bool isSabotage;
}
