namespace Client;

/// <summary>Looks for somebody or something in the safe part of a large map.</summary>
public sealed class WalkAbout : BotTask
{
    const float kWay = 26;

    Vector2 mPlace;

    public override void OnStart()
    {
        var (sin, cos) = MathF.SinCos(Chance(0, MathF.Tau));
        mPlace = Place + new Vector2(cos, sin) * Chance(0.4f, 1) * kWay;
        if (StormHandler.Instance is { CurrentWave: not null } storm && Vector2.Distance(mPlace, storm.EndingCenter()) > storm.GetEndingRadius())
            mPlace = Vector2.Lerp(mPlace, storm.EndingCenter(), 0.5f);
        if (Map is { } map && map.Walk.Nearest(mPlace, 15, Place) is { } free) mPlace = free;
    }

    public override TreeStatus OnUpdate()
    {
        if (Vector2.Distance(Place, mPlace) < 1.5f) return TreeStatus.Success;
        GoTo(mPlace);
        return Agent is { HasPath: false, Remaining: 0 } && Vector2.Distance(Place, mPlace) > 40 ? TreeStatus.Failure : TreeStatus.Running;
    }
}
