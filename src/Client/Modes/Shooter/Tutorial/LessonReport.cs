/*
 * Writes into the caller's JSON object instead of building its own, taking everything from live
 * scene objects at the moment of the call. Player and toys come first, then score, lesson step and
 * trail, whose keys appear only if their source exists.
 */
using System.Text.Json.Nodes;

namespace Client;

/// <summary>Adds the state of a shooter scene that runs without a room, such as a tutorial or Zombie Mode, to the report of drive mode.</summary>
static class LessonReport
{
    internal static void AddTo(JsonObject report)
    {
        // Without a manager, player or input controller, the report stays exactly as it was passed
        // in.
        if (PWTutorialGameManager.Instance is not { } manager || manager.mainPlayer is not { } me) return;
        if (me.InputController is not { } controls) return;
        var at = me.Node.WorldPosition;
        // Knocked-out toys are left out, and the nearest to the player comes first.
        var toys = Toy.All.Where(toy => toy.Health.Current > 0).OrderBy(toy => Vector2.Distance(toy.Node.WorldPosition, at));
        report["me"] = new JsonObject
        {
            ["place"] = Place(at),
            ["health"] = controls.PlayerHealth.Current,
            ["of"] = controls.PlayerHealth.Maximum,
            ["slot"] = MyPumbleWarsManager.Loadout?.GetEquippedItemSlot(),
        };
        // Without a loadout the key is still written, with null as its value.
        report["charge"] = MyPumbleWarsManager.Loadout?.GetWeaponPowerProgress((int)WeaponSlotType.SECONDARY)?.PowerFillPercent;
        report["toys"] = new JsonArray([.. toys.Select(toy => new JsonObject
        {
            ["place"] = Place(toy.Node.WorldPosition),
            ["health"] = toy.Health.Current,
            ["kind"] = $"{toy.Kind}",
        })]);
        if (ZombieModeManager.Instance is { } run) report["score"] = run.score;
        // The first lesson found wins, so the order of these checks decides which step is
        // reported.
        if (Scenes.Find<FTUEManagerScript>() is { } shortLesson) report["step"] = $"{shortLesson.currStape}";
        else if (Scenes.Find<OnboardingManagerScript>() is { } rumble) report["step"] = $"{rumble.Step}";
        else if (manager.newFTUEManagerScript is { } lesson) report["step"] = $"{lesson.CurrentOnboardingStep}";
        if (manager.srTargetSpotArrow is { Goal: { } goal } trail)
        {
            report["goal"] = Place(goal);
            report["way"] = Place(trail.FirstWay);
        }
    }

    /// <summary>
    /// Gives [x, y] to two decimals: (1.234, 5) becomes [1.23, 5].
    /// </summary>
    static JsonArray Place(Vector2 at) => [Math.Round(at.X, 2), Math.Round(at.Y, 2)];
}
