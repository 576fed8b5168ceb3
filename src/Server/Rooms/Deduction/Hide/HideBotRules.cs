using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Hide;

/// <summary>The part of `rules/hide` that only the server knows: how the bots of hide-and-seek play.</summary>
[Table("hide")]
public sealed record HideBotRules(HideBotRules.BotRules Bots)
{
    /// <param name="TaskSeconds">Range of seconds that a hider spends on a task.</param>
    /// <param name="Hides">Chance that a hider hides instead of going on with its tasks.</param>
    /// <param name="StaysHidden">Range of seconds for which a bot stays hidden. It stays longer while a seeker is in sight.</param>
    /// <param name="Notices">Chance that a hider notices a seeker nearby, each quarter of a second.</param>
    /// <param name="NoticesAtWork">Chance that a hider on the way to a task, or busy with it, notices a seeker nearby, each quarter of a second.</param>
    /// <param name="SeekerChecks">Chance that a seeker searches a hiding place that it passes.</param>
    /// <param name="SeekerTracks">Chance that a seeker searches a hiding place near a noise, or near the point where a hider has disappeared.</param>
    /// <param name="SeekerFollows">Chance that a seeker follows the noise of a finished task.</param>
    /// <param name="SparesNewcomers">Seconds for which seekers ignore newcomers after counting.</param>
    /// <param name="Says">Chance that a bot says something when somebody is caught.</param>
    public sealed record BotRules(double[] TaskSeconds, double Hides, double[] StaysHidden, double Notices, double NoticesAtWork, double SeekerChecks,
        double SeekerTracks, double SeekerFollows, NewcomerRules Newcomers, double SparesNewcomers, double Says, LineRules Lines);

    /// <summary>What bots call out, as ids of the quick chat.</summary>
    public sealed record LineRules(string[] Caught, string[] Warns);
}
