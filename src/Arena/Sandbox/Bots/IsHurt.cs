namespace Arena;

/// <summary>Has he little health left? Once he is afraid, he stays so until he feels better.</summary>
public sealed class IsHurt : BotTask
{
    bool mAfraid;

    public float Below { get; set; } = 0.35f;
    public float Until { get; set; } = 0.6f;

    public override TreeStatus OnUpdate()
    {
        var share = Health.Maximum > 0 ? (float)Health.Current / Health.Maximum : 1;
        mAfraid = share < (mAfraid ? Until : Below);
        return mAfraid ? TreeStatus.Success : TreeStatus.Failure;
    }
}
