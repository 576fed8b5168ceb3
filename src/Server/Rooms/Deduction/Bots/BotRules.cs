namespace Server.Rooms.Deduction.Bots;

/// <summary>How bots play the murder mystery.</summary>
/// <param name="TaskSeconds">Range of seconds that a bot spends on a task.</param>
/// <param name="Finds">Distance at which a bot notices a body, in world units.</param>
/// <param name="Strolls">Chance that a pumble takes a walk between two tasks.</param>
/// <param name="Reports">Chance that a bot reports a body that it has noticed.</param>
public sealed record BotRules(double[] TaskSeconds, double Strolls, double Finds, double Reports, BotRules.SuspicionRules Suspicion, BotRules.VoteRules Votes,
    BotRules.TalkRules Talk, BotRules.DevilRules Devil, BotRules.MendRules Mend, BotRules.HearsayRules Hearsay)
{
    /// <summary>How strongly bots suspect others. All weights of evidence are logarithms of odds.</summary>
    /// <param name="Near">Greatest distance between two players who count as being together, in world units.</param>
    /// <param name="Lately">Seconds for which a sighting counts as recent.</param>
    /// <param name="Together">Seconds before the meeting within which a bot must have seen a player to say that they were together.</param>
    /// <param name="WasNear">Weight against a player who was seen near the victim.</param>
    /// <param name="FoundIt">Weight in favour of a player who reports a body for the first time.</param>
    /// <param name="FindsAgain">Weight against a player who reports a second body, or any further one.</param>
    /// <param name="Alibi">
    /// Weight in favour of a player whom the bot had in sight after it last saw the victim. The murder happened in that time, so the weight is multiplied by
    /// the share of it in which the player was in sight.
    /// </param>
    /// <param name="MovedBar">Weight in favour of a player who was seen at a task when the task bar moved.</param>
    /// <param name="Accused">Weight against a player who is said to have done it.</param>
    /// <param name="Bare">Share of Accused that counts if nothing else speaks for the accusation.</param>
    /// <param name="Wrong">Factor for the trust in a speaker who turns out to have been wrong.</param>
    /// <param name="Right">Factor for the trust in a speaker who turns out to have been right.</param>
    /// <param name="Cleared">Weight in favour of a player whom somebody else clears.</param>
    /// <param name="Answered">Share of the accusations that a player removes by answering them, if the bot can't check the answer.</param>
    /// <param name="Holds">How many times as suspect another player must be before a bot drops the one whom it has blamed.</param>
    /// <param name="Distrusts">A bot distrusts players who are more suspect than the average by this factor.</param>
    /// <param name="Trusts">A bot trusts players who are less suspect than this share of the average.</param>
    public sealed record SuspicionRules(float Near, double Lately, double Together, double WasNear, double FoundIt, double FindsAgain, double Alibi,
        double MovedBar, double Accused, double Bare, double Wrong, double Right, double Cleared, double Answered, double Holds, double Distrusts,
        double Trusts);

    /// <param name="Sure">Probability of being a devil from which a bot votes for a player. It differs a little from bot to bot.</param>
    /// <param name="Within">Range of seconds from the start of the vote in which bots make up their minds.</param>
    /// <param name="Listens">Seconds for which bots wait for players who have yet to say something.</param>
    /// <param name="Answers">Seconds after a player's message for which bots wait with their votes.</param>
    /// <param name="Types">Seconds for which a player counts as typing after their client has reported it.</param>
    /// <param name="Sentence">Seconds after which bots no longer wait for a message that a player is typing.</param>
    /// <param name="Closes">Share of the voting time in which bots wait for players.</param>
    /// <param name="Talks">Seconds by which bots vote later as long as a player hasn't voted.</param>
    /// <param name="Looks">Range of seconds between two checks whether a bot still has to wait with its vote.</param>
    /// <param name="LastChance">Share of the probability in Sure that is enough when one more mistake would lose the match.</param>
    public sealed record VoteRules(double Sure, double LastChance, double[] Within, double Listens, double Answers, double Types, double Sentence,
        double Closes, double Talks, double[] Looks);

    /// <param name="Every">Range of seconds between two messages.</param>
    /// <param name="Pause">Least number of seconds between two messages, however many bots have something to say.</param>
    /// <param name="Rest">Seconds after a message before the same bot speaks again of its own accord.</param>
    /// <param name="Silence">Seconds of silence after which a bot asks something, as long as a player hasn't voted.</param>
    /// <param name="Stale">Seconds after which an answer comes too late.</param>
    /// <param name="Answers">Chance that a bot replies to another bot that blames it. It falls with each reply.</param>
    /// <param name="TellsWhere">Chance that a bot that suspects nobody tells where and with whom it was, instead of asking somebody else.</param>
    /// <param name="Notices">Chance that a bot that was in the same room comments on where somebody says they were.</param>
    /// <param name="Questions">
    /// Number of times at a meeting that bots ask somebody where they were or whom they saw. Players who are blamed are asked anyway.
    /// </param>
    /// <param name="Sightings">Number of times at a meeting that bots mention somebody who merely passed by.</param>
    /// <param name="Polls">Number of times at a meeting that bots ask "who gets your vote?" before they stop asking each other.</param>
    /// <param name="Agree">Number of bots that say aloud that they merely agree with an accusation.</param>
    /// <param name="Friend">A bot may vouch for a player who was in its sight for more than this share of the last seconds before the meeting.</param>
    /// <param name="Vouches">Chance that a bot vouches for somebody unasked.</param>
    public sealed record TalkRules(double[] Every, double Pause, double Rest, double Silence, double Stale, double Answers, double TellsWhere, double Notices,
        int Questions, int Sightings, int Polls, int Agree, double Friend, double Vouches);

    /// <param name="KillWhenAlone">Chance that a devil attacks when it is alone with a victim, each quarter of a second.</param>
    /// <param name="Risks">Chance that a devil considers an attack although another player is in sight, but far from the victim.</param>
    /// <param name="SparesPeople">Chance that a devil spares all players, but not bots, until the first meeting is over.</param>
    /// <param name="SparesNewcomers">Number of a player's first matches of this mode in which devils always spare them until the first meeting is over.</param>
    /// <param name="Vents">Chance that a devil escapes through a nearby vent after a kill.</param>
    /// <param name="ReportsOwn">Chance that a devil reports its own victim.</param>
    /// <param name="Lies">Chance that a devil blames an innocent of its own accord.</param>
    /// <param name="Joins">Chance that a devil votes for the innocent whom the others blame.</param>
    /// <param name="Betrays">Chance that a devil votes for another devil who can't be saved any more.</param>
    /// <param name="Picks">Chance that a devil votes for somebody of its own choice when no innocent is blamed.</param>
    /// <param name="HitsBack">Chance that a devil accuses its accuser in return.</param>
    /// <param name="Answers">Chance that a devil answers an accusation before it says anything else.</param>
    /// <param name="Invents">Chance that a devil that blames a player invents a sighting: it claims that it saw them beside the victim.</param>
    /// <param name="Sabotages">Chance that a devil starts a sabotage, each ten seconds in which it could.</param>
    /// <param name="Mazes">Chance that a devil starts the maze, each ten seconds in which it could.</param>
    public sealed record DevilRules(double KillWhenAlone, double Risks, double SparesPeople, int SparesNewcomers, double Vents, double ReportsOwn,
        double Lies, double Joins, double Betrays, double Picks, double HitsBack, double Answers, double Invents, double Sabotages, double Mazes);

    /// <param name="After">Range of seconds until bots set out for a repair.</param>
    /// <param name="Seconds">Range of seconds that a bot needs for a repair.</param>
    /// <param name="LeavesToPeople">Share of the available time in which bots leave one repair spot to players.</param>
    /// <param name="LeavesInHand">Share of the available time in which bots leave a repair to a player who is near the spot.</param>
    public sealed record MendRules(double[] After, double[] Seconds, double LeavesToPeople, double LeavesInHand);

    /// <summary>Weights of what others say at meetings, in the same unit as those of evidence.</summary>
    /// <param name="Blamed">Against a player who is said to behave oddly or to have been near the victim. It is a reason to ask them, no more.</param>
    /// <param name="Unseen">Against a player whom the speaker hasn't seen. It is little, since nobody meets everybody.</param>
    /// <param name="SeenToo">Added if the bot itself has seen the player at the place that the speaker names.</param>
    /// <param name="CaughtLying">Against a player who can't have been where they say.</param>
    /// <param name="MissedThere">Against a player whose alibi is denied by somebody who was certainly at that place.</param>
    /// <param name="Hesitation">In favour of an accused player, when somebody says aloud that the evidence isn't enough.</param>
    /// <param name="Mistaken">Against a speaker who is known to be wrong.</param>
    /// <param name="Distrust">How much the suspicion against a speaker lowers the trust in their words.</param>
    /// <param name="VotedRight">In favour of a player who voted for an ejected devil.</param>
    /// <param name="VotedAmiss">Against a player who voted for an ejected innocent, or for somebody else when a devil was ejected.</param>
    public sealed record HearsayRules(double Blamed, double Unseen, double SeenToo, double CaughtLying, double MissedThere, double Hesitation, double Mistaken,
        double Distrust, double VotedRight, double VotedAmiss);
}
