namespace Arena;

/// <summary>Does he remember where somebody was?</summary>
public sealed class KnowsEnemy : BotTask
{
    public override TreeStatus OnUpdate() => Brain.Enemy is not null ? TreeStatus.Success : TreeStatus.Failure;
}
