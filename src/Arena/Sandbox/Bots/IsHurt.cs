namespace Arena;

/// <summary>Succeeds once the bot's share of health is below <see cref="Below"/>, and from then on until it reaches <see cref="Until"/>.</summary>
public sealed class IsHurt : BotTask
{
    bool mAfraid;

    public float Below { get; set; } = 0.35f;
    public float Until { get; set; } = 0.6f;

    public override TreeStatus OnUpdate()
    {
        var share = Health.Maximum > 0 ? (float)Health.Current / Health.Maximum : 1;
        var limit = mAfraid ? Until : Below;
        mAfraid = share < limit;
        return mAfraid ? TreeStatus.Success : TreeStatus.Failure;
    }
}
