namespace Vostrane.Game;

/// <summary>Heavy object that can knock down trees and press ruts into the ground: a vehicle.</summary>
public interface IHeavy
{
    RigidBody? myBody { get; }

    /// <summary>Bounds of the vehicle's body in its local space, without the wheels.</summary>
    Bounds BodyBounds { get; }

    /// <summary>Whether this game simulates the vehicle. If not, its player's game decides which trees it knocks down.</summary>
    bool MySim();
}
