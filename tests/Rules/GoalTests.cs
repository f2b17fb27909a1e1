using static Vostrane.Game.GoalInfo;

namespace Vostrane.Tests;

/// <summary>The day's goals: what is drawn, what counts, and that each pays once.</summary>
public sealed class GoalTests : GameFixture
{
    static GameStateManager Game => GameStateManager.Instance;

    static string File => Path.Combine(DataFolder.Path, "goals.dat");

    [Fact]
    public void ASetHoldsThreeToFiveGoalsThatSomethingCounts()
    {
        Chance luck = new(5);
        for (int set = 0; set < 200; set++)
        {
            Game.sessionPaints = 3;
            Game.GenerateDailyGoals(luck);
            Assert.Equal(0, Game.sessionPaints);
            List<GameGoal> goals = Game.savedGoals.goals;
            Assert.InRange(goals.Count, 3, 5);
            foreach (GameGoal goal in goals)
            {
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
    public void AGoalIsReachedByItsCounterAndPaysOnce()
    {
        GameGoal goal = new() { goalType = GoalTypes.EarnPoints, amountToComplete = 500 };
        Game.savedGoals.goals = [goal];
        MoneyManager wallet = MoneyManager.Instance!;
        wallet.incomeMultiplier = 2;
        int before = wallet.score;
        wallet.EarnMoney(499);
        Assert.False(Game.CollectGoal(goal));
        wallet.EarnMoney(1);
        Assert.True(goal.completed);
        Assert.True(Game.CollectGoal(goal));
        Assert.False(Game.CollectGoal(goal));
        Assert.Equal(before + 2 * 500 + goal.reward, wallet.score);
        // It stays so in the next session, which counts from nothing.
        Game.LoadDailyGoals();
        Game.sessionPointsEarned = 0;
        Game.RefreshGoals();
        Assert.True(Assert.Single(Game.savedGoals.goals) is { completed: true, collected: true });
    }

    [Fact]
    public void WhatWasDoneCountsAfterTheGameWasClosed()
    {
        Game.savedGoals.goals = [new() { goalType = GoalTypes.Paint, amountToComplete = 5 }];
        Game.sessionPaints = 3;
        Game.RefreshGoals();
        Game.SaveDailyGoals();
        Game.sessionPaints = 0;
        Game.LoadDailyGoals();
        Game.sessionPaints = 1;
        Game.RefreshGoals();
        Assert.Equal(4, Assert.Single(Game.savedGoals.goals).progress);
    }

    [Fact]
    public void OldAndDamagedSetsGiveWayToNewOnes()
    {
        Game.savedGoals.goalsExpiryTime = DateTime.Today.AddDays(-1);
        Game.savedGoals.goals = [];
        Game.SaveDailyGoals();
        Game.LoadDailyGoals();
        Assert.NotEmpty(Game.savedGoals.goals);
        System.IO.File.WriteAllBytes(File, [0, 1, 2, 3, 4, 5, 6, 7]);
        Game.LoadDailyGoals();
        Assert.NotEmpty(Game.savedGoals.goals);
        Assert.Equal(DateTime.Today, Game.savedGoals.goalsExpiryTime);
    }
}
