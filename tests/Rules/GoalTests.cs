/*
 * Checks the daily goals behind DailyGoals.Current: which sets are drawn for beginners and for
 * others, how counters complete a goal, and how reward, restart and change of day affect it.
 * Several tests put one handmade goal in place of the drawn set, feed it through Count, TellDirt
 * or the wallet, and then look at its progress, its flags or the score. Goals, wallet and player
 * data are reached through statics, so what a test sets there is what the game's code reads.
 */
using static Vostrane.Game.GoalInfo;

namespace Vostrane.Tests;

/// <summary>The day's goals: what is drawn, what counts, and that each pays once.</summary>
public sealed class GoalTests : GameFixture
{
    static GameStateManager Game => GameStateManager.Instance;

    [Fact]
    public void ASetHoldsThreeToFiveGoalsThatSomethingCounts()
    {
        Chance luck = new(5);
        // Fifteen completed missions lift the player out of the beginners' draw, whose amounts
        // stay between 1 and 3.
        NativeManager.playerData3.Progress.missionsCompleted = 15;
        for (int set = 0; set < 200; set++)
        {
            // Paints counted before the draw must be gone after it, or the new set would begin
            // partly done.
            DailyGoals.Current.Count(GoalTypes.Paint, 3);
            DailyGoals.Current.GenerateDailyGoals(luck);
            Assert.Equal(0, DailyGoals.Current.sessionPaints);
            List<GameGoal> goals = DailyGoals.Current.savedGoals.goals;
            Assert.InRange(goals.Count, 3, 5);
            foreach (GameGoal goal in goals)
            {
                // The halves are whole-number divisions: a typical amount of 5 allows 5 + 2 = 7 up
                // to 5 + 7 = 12.
                int typical = typicalAmounts[(int)goal.goalType];
                Assert.InRange(
                    goal.amountToComplete,
                    typical + typical / 2,
                    typical + 3 * typical / 2
                );
                Assert.InRange(goal.goalType, GoalTypes.CompleteMissions, GoalTypes.DealDamage);
                Assert.NotEqual(GoalTypes.GetAirtimeSeconds, goal.goalType);
                Assert.NotEqual(GoalTypes.TimeOnTwoWheels, goal.goalType);
            }
        }
    }

    [Fact]
    public void DirtThatWaterWashesOffStillCountsForTheGoalToGetDirty()
    {
        GameGoal goal = new() { goalType = GoalTypes.GetMuddy, amountToComplete = 1 };
        // The draw has to come first, because it would replace the handmade goal.
        DailyGoals.Current.GenerateDailyGoals(new Chance(1));
        DailyGoals.Current.savedGoals.goals = [goal];
        // The first values add up although the second one falls from 0.5 to 0.2, as after a wash:
        // 0.5 + 0.2 = 0.7 is not yet enough, and another 0.15 makes 0.85, which completes the
        // goal.
        PlayerVehicle.TellDirt(0.5f, 0.5f);
        PlayerVehicle.TellDirt(0.2f, 0.2f);
        Assert.Equal(0.7f / VehicleDirt.Muddy, DailyGoals.DirtToday, 0.01f);
        Assert.False(goal.completed);
        PlayerVehicle.TellDirt(0.15f, 0.35f);
        Assert.True(goal.completed);
    }

    [Fact]
    public void BeginnersGetFewGoalsOfEachKindAndNoneThatReachThemselves()
    {
        Chance luck = new(5);
        for (int set = 0; set < 50; set++)
        {
            DailyGoals.Current.GenerateDailyGoals(luck);
            List<GameGoal> goals = DailyGoals.Current.savedGoals.goals;
            // Repeated kinds fall out before counting, so this demands five different kinds and
            // not merely five goals.
            Assert.Equal(5, goals.DistinctBy(static goal => goal.goalType).Count());
            // These reach themselves.
            Assert.DoesNotContain(
                goals,
                static goal => goal.goalType is GoalTypes.DriveMiles or GoalTypes.CompleteMissions
            );
            // A truck must be washed to be painted.
            Assert.InRange(
                goals.Count(static goal => goal.goalType is GoalTypes.GetMuddy or GoalTypes.Paint),
                0,
                1
            );
            Assert.All(goals, static goal => Assert.InRange(goal.amountToComplete, 1, 3));
        }
    }

    [Fact]
    public void AGoalIsReachedByItsCounterAndPaysOnce()
    {
        GameGoal goal = new() { goalType = GoalTypes.EarnPoints, amountToComplete = 500 };
        DailyGoals.Current.savedGoals.goals = [goal];
        MoneyManager wallet = MoneyManager.Instance!;
        // A multiplier of 100 percent doubles what reaches the wallet, but the goal counts the
        // plain sum: after 499 the wallet has gained 998 and the goal of 500 is still open. The
        // reward itself is not doubled.
        wallet.AddIncomeMultiplier(100);
        int before = wallet.score;
        wallet.EarnMoney(499);
        Assert.Equal(before + 2 * 499, wallet.score);
        wallet.EarnMoney(1);
        Assert.Equal(before + 2 * 500 + goal.reward, wallet.score);
        // It stays so in the next session, which counts from nothing.
        DailyGoals.Begin();
        DailyGoals.Current.RefreshGoals();
        Assert.True(
            Assert.Single(DailyGoals.Current.savedGoals.goals)
                is { completed: true, collected: true }
        );
    }

    [Fact]
    public void WhatWasDoneCountsAfterTheGameWasClosed()
    {
        DailyGoals.Current.savedGoals.goals =
        [
            new() { goalType = GoalTypes.Paint, amountToComplete = 5 },
        ];
        DailyGoals.Current.Count(GoalTypes.Paint, 3);
        // Saving has to come before Restart, since the three paints are expected back from the
        // saved data. One more then makes 4, not 1.
        NativeManager.SaveData(false, true);
        Restart();
        for (int i = 0; i < 5; i++)
            Hands.Frame();
        DailyGoals.Current.Count(GoalTypes.Paint, 1);
        Assert.Equal(4, Assert.Single(DailyGoals.Current.savedGoals.goals).progress);
    }

    /// <summary>Over the gauges nobody wants to read of it.</summary>
    [Fact]
    public void AGoalThatIsReachedOnADriveIsToldInTheYard()
    {
        Scenes.Register("menu", LevelList.Menu, static _ => Empty());
        Scenes.Register("level", 3, static _ => Empty());
        DailyGoals.Current.savedGoals.goals =
        [
            new() { goalType = GoalTypes.Paint, amountToComplete = 1 },
        ];
        Enter(3, UIManager.MenusEnum.InGameUI);
        DailyGoals.Current.Count(GoalTypes.Paint, 1);
        Assert.False(TellsOfIt());
        Enter(LevelList.Menu, UIManager.MenusEnum.MainMenu);
        Assert.True(TellsOfIt());

        void Enter(int scene, UIManager.MenusEnum menu)
        {
            // The scene is given 30 frames to change before its menu is shown, so that the notice
            // is judged in the new place.
            Game.LoadSceneConservatively(scene);
            for (int i = 0; i < 30; i++)
                Hands.Frame();
            Ui.ShowMenuEnum(menu);
        }

        bool TellsOfIt()
        {
            for (int i = 0; i < 10; i++)
                Hands.Frame();
            // The notice is recognised by a text whose parent object is named "Income".
            return Ui
                .canvasParent.GetAllInChildren<Text>()
                .Exists(static text => text.Object.Parent!.Name == "Income");
        }

        static System.Collections.IEnumerator Empty()
        {
            yield break;
        }
    }

    [Fact]
    public void YesterdaysGoalsGiveWayToNewOnes()
    {
        // No refresh is called here, so reading the goals through DailyGoals.Current has to notice
        // the old date by itself. A set is valid on the day that goalsExpiryTime names and gives
        // way once that day is past.
        NativeManager.playerData3.Progress.goals = new()
        {
            goalsExpiryTime = DateTime.Today.AddDays(-1),
        };
        Assert.NotEmpty(DailyGoals.Current.savedGoals.goals);
        Assert.Equal(DateTime.Today, DailyGoals.Current.savedGoals.goalsExpiryTime);
    }

    [Fact]
    public void AReachedGoalIsPaidOnceAndAtMidnightTheNewDayCountsFromNothing()
    {
        // The old set is kept at hand to show that the refresh puts another object in its place
        // instead of refilling this one.
        SavedGoals running = DailyGoals.Current.savedGoals;
        GameGoal reached = new()
        {
            goalType = GoalTypes.Paint,
            amountToComplete = 2,
            reward = 700,
        };
        running.goals = [reached];
        int before = MoneyManager.Instance!.score;
        DailyGoals.Current.Count(GoalTypes.Paint, 2);
        // Moving the date back stands in for midnight. The refresh meets a goal that is already
        // paid, and the score must have grown by 700, not 1400.
        running.goalsExpiryTime = DateTime.Today.AddDays(-1);
        DailyGoals.Current.RefreshGoals();
        Assert.NotSame(running, DailyGoals.Current.savedGoals);
        Assert.True(reached.collected);
        Assert.Equal(before + 700, MoneyManager.Instance!.score);
        Assert.Equal(0, DailyGoals.Current.sessionPaints);
    }
}
