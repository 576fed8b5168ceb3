/*
 * Picks the nearest closed box in `OnStart` and walks to it until it is opened or gone.
 */
namespace Client;

/// <summary>Fetches what is in the nearest box.</summary>
public sealed class OpenBox : BotTask
{
    const float kLooksAgain = 1;

    LootBoxZone? mBox;
    float mNextLook;

    public float Within { get; set; } = 25;

    public override void OnStart()
    {
        mBox = null;
        // Between searches the task starts without a box, so `OnUpdate` fails at once and the scan
        // of the scene is spared.
        if (Clock.Now < mNextLook) return;
        // The random factor keeps bots from searching in step.
        mNextLook = Clock.Now + kLooksAgain * Chance(0.8f, 1.4f);
        float nearest = Within;
        foreach (var box in Scenes.FindAll<LootBoxZone>())
            if (!box.isOpened && Vector2.Distance(Place, box.Node.WorldPosition) is var distance && distance < nearest) (mBox, nearest) = (box, distance);
    }

    public override TreeStatus OnUpdate()
    {
        if (!mBox.IsAlive() || mBox.isOpened) return TreeStatus.Failure;
        // its foot line is solid: stand before it
        GoTo(mBox.Node.WorldPosition - new Vector2(0, 0.7f));
        return TreeStatus.Running;
    }
}
